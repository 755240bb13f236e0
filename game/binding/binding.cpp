/*
 * Does the work that all bindings share: finding the model above a view, completing paths with
 * those of MasterPath, and binding anew when the model changes. SetContext stores a model and
 * calls UpdateBinding on the bindings below, which finds the prefix, unbinds, binds and shows the
 * value. Follow then leads each change of a property back to OnChange.
 */
#include "game/binding/model_context.h"

namespace binding {

REFLECT(DataContext, Component)
REFLECT(ItemDataContext, DataContext)
REFLECT(ModelDataContext, ItemDataContext)
REFLECT(MasterPath, Component, Path)
REFLECT(BaseBinding, Component)
REFLECT(Binding, BaseBinding, Path)
REFLECT(PropertyBinding, Binding)
REFLECT(MultiBinding, BaseBinding, Paths)
REFLECT(CommandBinding, Binding)

void ItemDataContext::SetContext(std::shared_ptr<binding::Context> to, bool includeInactive) {
  // Stored even if the object is inactive, so that bindings which start later find it.
  Context = std::move(to);
  if (!Object().IsActive() && !includeInactive) return;
  // Updating one binding may destroy others, so the list holds Refs and each is checked before its
  // turn.
  std::vector<Ref<BaseBinding>> bindings;
  for (auto* binding : Object().AllBelow<BaseBinding>(includeInactive)) bindings.emplace_back(binding);
  for (auto& binding : bindings)
    if (binding) binding->UpdateBinding();
}

std::string MasterPath::GetFullPath() const {
  // Climbs recursively, so the outermost path comes first: "Next" above "Host" gives "Next.Host".
  auto* above = Object().Parent() ? Object().Parent()->GetAbove<MasterPath>() : nullptr;
  return above ? above->GetFullPath() + "." + Path : Path;
}

void BaseBinding::FindMaster() {
  master.clear();
  // The search stops at the object with the DataContext, so a MasterPath on that same object
  // doesn't count. The nearest one is enough, since GetFullPath adds those above it.
  for (auto* node = &Object(); node && !node->Get<DataContext>(); node = node->Parent())
    if (auto* path = node->Get<MasterPath>()) {
      master = path->GetFullPath();
      break;
    }
}

// Leaves updated as it was, so the view still binds properly later. Unlike in UpdateBinding,
// exceptions reach the caller.
void BaseBinding::AskForPaths() {
  FindMaster();
  Bind();
  Unbind();
}

void BaseBinding::UpdateBinding() {
  if (IsDead() || (!updated && !IsEnabled())) return;  // one that a view has switched off binds when it starts
  FindMaster();
  // One view that fails leaves its neighbours and whoever wrote the value in peace.
  try {
    // Lets go of the old subscriptions first, or each change would be told twice after a second
    // binding.
    Unbind();
    Bind();
    OnChange();
  } catch (...) {
    LogCurrentException(Object().Path() + ": " + TypeName(*this));
  }
  // Set after a failure, too, so TryUpdateBinding doesn't repeat a binding that failed.
  updated = true;
}

binding::Context* BaseBinding::FindContext() {
  // The component is remembered, but its model is read on each call, so a replaced one is seen at
  // once.
  if (!context) context = Object().GetAbove<DataContext>();
  return context ? context->Context.get() : nullptr;
}

std::string BaseBinding::GetFullCleanPath(std::string_view path) const {
  // An empty path stays empty and doesn't turn into the master path itself.
  return master.empty() || path.empty() ? std::string(path) : master + "." + std::string(path);
}

std::shared_ptr<AnyProperty> BaseBinding::FindProperty(std::string_view path) {
  auto* from = FindContext();
  return from ? from->FindProperty(GetFullCleanPath(path), this) : nullptr;
}

std::shared_ptr<AnyCollection> BaseBinding::FindCollection(std::string_view path) {
  auto* from = FindContext();
  return from ? from->FindCollection(GetFullCleanPath(path), this) : nullptr;
}

Command BaseBinding::FindCommand(std::string_view path) {
  auto* from = FindContext();
  return from ? from->FindCommand(GetFullCleanPath(path), this) : nullptr;
}

void BaseBinding::Follow(const std::shared_ptr<AnyProperty>& property) {
  if (!property) return;
  subscriptions.push_back(property->OnChange.Subscribe([this] {
    if (!IsDead()) OnChange();  // it may still be listed until the frame ends
  }));
}

}  // namespace binding
