#pragma once
#include "game/binding/lists/collection_binding.h"
#include "game/story/scenes/npc_dialog_window.h"

namespace story {

struct AnswerData {
  int Emoji = 0;  // with which face it is given: its place in the emoji store
  std::string Message;
  int Price = 0;  // in gold
};

struct NpcAnswerItem : Context, IPageContext {
  std::string Message, Face, Price;
  std::function<void()> onClick;
  explicit NpcAnswerItem(const AnswerData& answer);
  void OnClick() {
    if (onClick) onClick();
  }
};
struct NpcAnswerModel : SpeechModel {
  Collection<NpcAnswerItem> Answers;
  Property<bool> IsAsked;
};

// A question, and answers to choose from as soon as it is written. It stays until whoever opened it destroys it.
struct NpcAnswerWindow : DataContext {
  engine::Ref<SpeechBox> Speech;

  static NpcAnswerWindow& Create(std::string question, Author author, std::vector<AnswerData> answers,
                                 std::function<void(int index)> onAnswerSelected);
  void OnPointerClick(engine::PointerEvent&) override { Speech->Complete(); }

private:
  engine::Subscription typed;
};

}  // namespace story
