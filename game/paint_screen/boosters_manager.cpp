#include "game/paint_screen/boosters_manager.h"

#include "game/binding/binding.h"

namespace paint_screen {

REFLECT(BoosterItem, Component, Glow, Left, Track, Button, Lock, Free, Arrow)

void BoosterItem::Show(std::shared_ptr<play::BoosterDef> def) {
  Def = std::move(def);
  Type = Def->Type;
  if (Arrow) Arrow->SetActive(Def->ShowArrow);
  Object().Add<ItemDataContext>()->SetContext(Def->Owned().shared_from_this());
}

void BoosterItem::SetLeft(float left) {
  Left->Object().SetActive(left > 0);
  if (Track) Track->SetActive(left > 0);
  Left->Amount = left;
  SetFree(isFree);
}

void BoosterItem::SetFree(bool value) {
  isFree = value;
  bool isCharged = Tool && Tool->CanEnable() && Def->Owned().Amount < 1;
  Free->SetActive(isFree || isCharged);
}

void BoosterItem::SetSelected(bool selected) {
  breathing.Kill();
  if (Arrow && selected) Arrow->SetActive(false);
  Glow->SetActive(selected);
  Tween::Scale(Object(), selected ? 1.12f : 1, .2f).With(Ease::OutBack);
  if (selected) breathing = Tween::Scale(*Glow, 1.12f, .7f).With(Ease::InOutSine).Swing();
}

void BoosterItem::SetLocked(bool locked) {
  Button->Interactable = !locked;
  Lock->SetActive(locked);
}

BoostersManager::BoostersManager(play::BaseTool& tool) : defaultTool(tool) { SelectTool(nullptr); }

BoostersManager::~BoostersManager() {
  for (auto& entry : entries) entry.enabled.End();
}

void BoostersManager::Add(BoosterItem& item, std::unique_ptr<play::BaseTool> tool) {
  item.Tool = tool.get();
  auto enabled = tool->IsEnabledChanged.Subscribe([this, &item](play::BaseTool* changed) {
    item.SetSelected(changed->IsEnabled());
    if (!changed->IsEnabled() && changed == current) SelectTool(nullptr);
  });
  item.Button->Clicked.Always([this, &item] {
    if (std::ranges::any_of(entries, [](auto& entry) { return entry.tool->IsBusy(); })) return;
    if (item.Tool->IsEnabled()) return SelectTool(nullptr);
    if (!item.Tool->CanEnable()) return CantBeEnabled(&item);
    SelectTool(item.Tool);
    AnyToolSelected();
  });
  entries.push_back({item, std::move(tool), std::move(enabled)});
}

void BoostersManager::SelectTool(play::BaseTool* tool) {
  // Forgotten first: what it says while it is switched off must not choose another one.
  if (auto* old = std::exchange(current, nullptr)) old->SetEnabled(false);
  current = tool ? tool : &defaultTool;
  current->SetEnabled(true);
  CurrentToolChanged();
}

BoosterItem* BoostersManager::Get(play::BoosterType type) const {
  for (auto& entry : entries)
    if (entry.item && entry.item->Type == type) return &*entry.item;
  return nullptr;
}

void BoostersManager::MakeBoosterFree(std::string_view id, bool isActive) {
  for (auto& entry : entries)
    if (entry.item && entry.item->Def->Id == id) entry.item->SetFree(isActive);
}

void BoostersManager::Complete() {
  for (auto& entry : entries) entry.tool->Complete();
}

bool BoostersManager::OnBackButtonClicked() {
  if (!current || current == &defaultTool) return false;
  SelectTool(nullptr);
  return true;
}

}  // namespace paint_screen
