#pragma once
#include <map>

#include "engine/assets/template.h"

namespace binding {

// Logs each path of a view that its model does not have, each command that is none, and each value of the wrong kind.
// The attribute Model on an object names the type that all below it follow:
//   <Object Name="Shop" Model="shop.ShopWindow"> … <Object Name="Row" Model="shop.ShopItem">
class BindingsCheck {
public:
  void Check(Node& root, const TemplateNotes& notes);
  // Logs the bindings that follow no model in any view. Parts may leave it to the views that use them.
  void ReportStrays() const;

private:
  std::map<std::string, bool> followed;  // by file and line: whether a model is known
};

}  // namespace binding
