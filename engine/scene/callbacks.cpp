/*
 * Turns text such as "Panel:Fader.Show(0.3)" into calls bound to components, and makes those calls
 * later. ParseCallbacks splits the text; ParseCallback finds the node, the component and the
 * method and parses a constant. Callbacks::Call looks the method up again by name, since a
 * callback keeps the name and no pointer to the method.
 */
#include "engine/scene/callbacks.h"

#include "engine/core/convert.h"
#include "engine/core/text.h"
#include "engine/scene/node.h"

namespace engine {

REFLECT(Callback, void, Target, Method, Argument)
REFLECT(Callbacks, void, Calls)
REFLECT(ValueCallbacks, Callbacks)

void Callbacks::Call(const ValueType* type, const void* value) const {
  auto calls = Calls;  // a call may end whoever holds this
  for (auto& call : calls) {
    Component* target = call.Target.Get();
    if (!target) continue;
    auto* info = FindType(typeid(*target));
    auto* method = info ? info->FindMethod(call.Method) : nullptr;
    if (!method) {
      Console::Error(target->Object().Path() + ": " + TypeName(*target) + " has no method " + call.Method);
      continue;
    }
    try {
      auto argument = call.Argument.data;
      // Without a constant the parameter starts as New() makes it and takes the passed value when
      // there is one.
      if (!argument && method->parameter) {
        argument = method->parameter->New();
        if (type) Convert(*method->parameter, argument.get(), *type, value);
      }
      // Gives the address of the whole object, whose dynamic type is the one that `info`
      // describes; a Component pointer may point inside it.
      method->call(dynamic_cast<void*>(target), argument.get());
    } catch (...) {
      LogCurrentException(target->Object().Path() + ": " + call.Method);
    }
  }
}

namespace {

// [path:]Component.Method[(constant)]
Callback ParseCallback(std::string_view text, Node& from, bool givesValue) {
  std::string said(text);
  std::string_view argument;
  bool hasArgument = text.ends_with(')');
  // The constant is cut off before ':' and '.' are sought, since it may hold them. In "Show(0.3)"
  // `open` is 4, and 9 - 4 - 2 = 3 characters remain.
  if (auto open = text.find('('); open != text.npos) {
    argument = text.substr(open + 1, text.size() - open - 2);
    text = text.substr(0, open);
  }
  Node* node = &from;
  if (auto colon = text.find(':'); colon != text.npos) {
    node = from.Find(Trim(text.substr(0, colon)));
    text.remove_prefix(colon + 1);
  }
  if (!node) throw std::runtime_error("no object for \"" + said + "\"");
  // The last dot counts, as a type may be written with its space: "A.B.Show" gives the component
  // "A.B".
  auto dot = text.rfind('.');
  auto component = dot == text.npos ? "" : Trim(text.substr(0, dot));
  auto method = Trim(dot == text.npos ? text : text.substr(dot + 1));
  for (auto& candidate : node->Components()) {
    auto* target = candidate.get();
    auto* type = FindType(typeid(*target));
    if (!type ||
        (!component.empty() && type->name != component && type->space + "." + std::string(type->name) != component))
      continue;
    auto* found = type->FindMethod(method);
    if (!found) continue;
    Callback call{target, std::string(method), {}};
    // With `givesValue` and no constant the argument stays empty, which tells Call to convert the
    // passed value.
    if (found->parameter && (hasArgument || !givesValue)) {
      if (!hasArgument) throw std::runtime_error("\"" + said + "\" needs a value");
      call.Argument = {found->parameter, found->parameter->New()};
      Parse(*found->parameter, call.Argument.data.get(), argument);
    }
    return call;
  }
  throw std::runtime_error("no method for \"" + said + "\"");
}

}  // namespace

Callbacks ParseCallbacks(std::string_view text, Node& from, bool givesValue) {
  Callbacks callbacks;
  while (!text.empty()) {
    auto end = text.find(';');
    // Empty pieces are skipped, so the text may end with ";".
    if (auto one = Trim(text.substr(0, end)); !one.empty())
      callbacks.Calls.push_back(ParseCallback(one, from, givesValue));
    text = end == text.npos ? "" : text.substr(end + 1);
  }
  return callbacks;
}

}  // namespace engine
