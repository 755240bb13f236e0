#pragma once
#include "engine/core/format.h"
#include "game/binding/binding.h"

namespace binding {

// A value in a text that is put together from several.
struct StringArgument {
  std::string Path;
  bool Localize = false;  // the value is the key of a text
  std::shared_ptr<AnyProperty> property;
};

// Shows what has a name of several values:  Format="Cabinet/{0}-{1}"
struct MultiStringBinding : BaseBinding {
  std::vector<StringArgument> Arguments;
  std::string Format = "{0}";

protected:
  void Bind() override {
    for (auto& argument : Arguments) Follow(argument.property = FindProperty(argument.Path));
  }
  void Unbind() override {
    BaseBinding::Unbind();
    for (auto& argument : Arguments) argument.property = nullptr;
  }
  std::string Compose() const {
    std::vector<std::string> texts;
    for (auto& argument : Arguments) texts.push_back(argument.property ? argument.property->GetStringValue() : "");
    std::vector<engine::FormatArgument> values;
    for (auto& text : texts) values.push_back(std::string_view(text));
    return engine::FormatAll(Format, values);
  }
};

}  // namespace binding
