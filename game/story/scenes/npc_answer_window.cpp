/*
 * Opens a question with its answers and reports the index of the chosen one. Create loads the
 * window hidden, fills a model with one item for each answer, and only then shows it and starts
 * the writing. When the text is complete, the model's IsAsked turns true. Choosing an answer does
 * not close the window.
 */
#include "game/story/scenes/npc_answer_window.h"

#include "engine/motion/clip.h"
#include "game/platform/asset_service.h"
#include "game/ui/motion/emoji_store.h"
#include "game/ui/windows/window_manager.h"

namespace story {

REFLECT(NpcAnswerItem, Context, Message, Face, Price, OnClick)
REFLECT(NpcAnswerModel, SpeechModel, Answers, IsAsked)
REFLECT(NpcAnswerWindow, DataContext, Speech)

NpcAnswerItem::NpcAnswerItem(const AnswerData& answer)
    : IPageContext(answer.Price > 0 ? "UI/NpcAnswerWindow/GoldAnswer" : "UI/NpcAnswerWindow/Answer"),
      Message(answer.Message),
      Price(std::to_string(answer.Price)) {
  auto store = LoadNow<ui::EmojiStore>("Settings/EmojiStore");
  if (store) Face = store->GetEmoji(answer.Emoji).Icon.Key();
}

NpcAnswerWindow& NpcAnswerWindow::Create(std::string question, Author author, std::vector<AnswerData> answers,
                                         std::function<void(int)> onAnswerSelected) {
  auto& parent = Container::Get<ui::WindowManager>().Parent();
  auto* window =
      platform::AssetService::GetAssetInstanceSync("UI/NpcAnswerWindow/NpcAnswerWindow", &parent, {.Hidden = true})
          .Get<NpcAnswerWindow>();
  if (!window) throw std::runtime_error("UI/NpcAnswerWindow/NpcAnswerWindow has no NpcAnswerWindow");
  auto model = std::make_shared<NpcAnswerModel>();
  for (int index = 0; auto& answer : answers) {
    auto item = std::make_shared<NpcAnswerItem>(answer);
    // Each item keeps its own copy of the index, so the first answer reports 0, the second 1, in
    // the order given.
    item->onClick = [onAnswerSelected, index = index++] { onAnswerSelected(index); };
    model->Answers.Add(item);
  }
  window->Context = model;
  // Model and subscription must be in place before Show: it writes the text into the model, and
  // the end of the writing must find its listener.
  window->typed = window->Speech->Typed.Subscribe([window] {
    static_cast<NpcAnswerModel&>(*window->Context).IsAsked = true;
    if (auto* clips = window->Get<ClipPlayer>()) clips->Blend("Asking", 1, 0);
  });
  window->Object().SetActive(true);
  window->Speech->Show(std::move(question), author);
  return *window;
}

}  // namespace story
