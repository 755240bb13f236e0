#pragma once
#include "engine/assets/template.h"

namespace binding {

// Logs each path of a view that its model does not have, each command that is none, and each value of the wrong kind.
// The attribute Model on an object names the type that all below it follow; bindings without one are not checked:
//   <Object Name="Shop" Model="shop.ShopWindow"> … <Object Name="Row" Model="shop.ShopItem">
void CheckBindings(Node& root, const TemplateNotes& notes);

}  // namespace binding
