/*
 * Builds a view from the reflected type of a window, as template text that is then parsed.
 * Properties become lines of text bound by name, and methods become buttons that call them.
 */
#include "game/ui/windows/plain_view.h"

#include "engine/assets/template.h"
#include "engine/core/format.h"

namespace ui {

Node& MakePlainView(Window& window, Node& parent) {
  std::string values, buttons;
  if (auto* type = FindType(typeid(window))) {
    for (auto& field : type->fields) {
      auto* model = dynamic_cast<const ModelType*>(field.type);
      // The type is that of the whole object, so its fields are looked up from the start of the
      // whole object, not of its Window part. Fields that are no properties are left out, as a
      // binding has nothing to follow.
      if (!model || !model->AsProperty(field.In(dynamic_cast<void*>(&window)))) continue;
      // Doubled braces survive this Format as single ones: for a field Input the binding gets
      // "Input: {0}" and fills in the value itself.
      values += Format(R"(<Object Name="{0}" Rect="fill"><Text Value="{0}: " Alignment="Left" Fit="true"/>
        <TextBinding Path="{0}" Format="{0}: {{0}}"/><LayoutElement Preferred="900,46"/></Object>)",
                       std::string(field.name));
    }
    for (auto& method : type->methods)
      if (!method.parameter && method.name != "Destroy")
        buttons += Format(R"(<Use Template="UI/Common/SmallButton" Name="{0}" Rect="center 300x84" Label="{0}">
          <OnClickBinding Path="{0}"/></Use>)",
                          std::string(method.name));
  }
  auto root = ParseTemplate(R"(<Use Template="UI/Common/Window" Name=")" + TypeName(window) +
                                R"("><Use Template="UI/Common/Dialog" Title=")" + TypeName(window) + R"(">
      <Object Name="Values" Rect="top 0,-90 900x380"><ColumnLayout Spacing="8"/>)" +
                                values + R"(</Object>
      <Object Name="Buttons" Rect="bottom 0,40 1000x190"><GridLayout CellSize="300,84" Spacing="20,16" ChildAlign="Bottom"/>)" +
                                buttons + "</Object></Use></Use>",
                            "the plain view of " + TypeName(window));
  return Instantiate(*root, &parent, {.Hidden = true});
}

}  // namespace ui
