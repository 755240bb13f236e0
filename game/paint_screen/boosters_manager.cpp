/*
 * Draws the booster buttons and keeps one tool at a time in charge. A click goes to SelectTool,
 * the tool tells of its change through IsEnabledChanged, and that redraws the button. A tool that
 * ends by itself takes the same way, and the default one follows it. Show has to come before Add,
 * because the button reads its Def once it has a Tool.
 */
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
  ShowFree();
}

void BoosterItem::SetFree(bool isFree) {
  if (Tool) Tool->IsFree = isFree;
  ShowFree();
}

void BoosterItem::ShowFree() {
  // Usable although the player owns none: with an Amount of 0 and a tool that can be enabled the
  // mark shows, with 1 only if the tool is free.
  bool isCharged = Tool && Tool->CanEnable() && Def->Owned().Amount < 1;
  Free->SetActive(isCharged || (Tool && Tool->IsFree));
}

void BoosterItem::SetSelected(bool selected) {
  // Killed before anything else, or the swing of an earlier selection would go on after the button
  // is let go.
  breathing.Kill();
  if (Arrow && selected) Arrow->SetActive(false);
  Glow->SetActive(selected);
  ShowFree();  // a free one may have been used
  Tween::Scale(Object(), selected ? 1.12f : 1, .2f).With(Ease::OutBack);
  if (selected) breathing = Tween::Scale(*Glow, 1.12f, .7f).With(Ease::InOutSine).Swing();
}

void BoosterItem::SetLocked(bool locked) {
  Button->Interactable = !locked;
  Lock->SetActive(locked);
}

BoostersManager::BoostersManager(play::BaseTool& tool) : defaultTool(tool) { SelectTool(nullptr); }

BoostersManager::~BoostersManager() {
  // A tool that reports a change while the entries are being destroyed must not reach this manager
  // any more.
  for (auto& entry : entries) entry.enabled.End();
}

void BoostersManager::Add(BoosterItem& item, std::unique_ptr<play::BaseTool> tool) {
  item.Tool = tool.get();
  auto enabled = tool->IsEnabledChanged.Subscribe([this, &item](play::BaseTool* changed) {
    item.SetSelected(changed->IsEnabled());
    // SelectTool clears current before it switches a tool off, so this is true only for a tool
    // that went off in some other way.
    if (!changed->IsEnabled() && changed == current) SelectTool(nullptr);
  });
  item.Button->Clicked.Always([this, &item] {
    // One busy tool holds up the buttons of all boosters, its own included.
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
  // Told last, when GetCurrentTool already answers with the new tool.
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

std::vector<play::ToolRest> BoostersManager::Rests() const {
  std::vector<play::ToolRest> rests;
  // Tools with neither charges nor segments left are skipped, so a save holds only what there is
  // to resume.
  for (auto& entry : entries)
    if (auto rest = entry.tool->Rest(); rest.Charges > 0 || !rest.Segments.empty()) rests.push_back(std::move(rest));
  return rests;
}

void BoostersManager::Resume(const std::vector<play::ToolRest>& rests) {
  // Matched by type; a rest whose booster has no button in this level is dropped.
  for (auto& rest : rests)
    if (auto* item = Get(rest.Type)) item->Tool->Resume(rest);
}

bool BoostersManager::OnBackButtonClicked() {
  if (!current || current == &defaultTool) return false;
  SelectTool(nullptr);
  return true;
}

}  // namespace paint_screen
