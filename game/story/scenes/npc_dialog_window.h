#pragma once
#include "game/binding/binding.h"
#include "game/binding/context.h"
#include "game/ui/motion/type_writer.h"

namespace story {

// Who speaks, as the box shows him.
struct Author {
  std::string Name;
  engine::Color Color{.95f, .39f, .24f, 1};
  engine::Ref<engine::Node> Hero;  // the box points at him; none: he is only heard
};

// The box in which people speak, with the name of the speaker on a stroke in his own colour.
struct SpeechBox : engine::Component {
  engine::Ref<engine::Node> Tail, Plate, Next;
  engine::Ref<ui::TypeWriterEffect> Writer;

  void Show(std::string text, const Author& author);  // letter by letter
  void Complete() { Writer->Complete(); }             // all at once
  bool IsTyping() const { return isTyping; }
  engine::Event<> Typed;  // the whole text is there

  void OnUpdate() override;

private:
  void Point();
  Author author;
  bool isTyping = false;
};

struct SpeechModel : Context {
  Property<std::string> Message, Author;
};

// What people say in scenes, one line after the other. A tap shows the whole line, the next one goes on.
struct NpcDialogWindow : DataContext {
  engine::Ref<SpeechBox> Speech;

  // One dialog at a time: another one ends it. The end is told once, however it comes.
  static NpcDialogWindow& Show(std::vector<std::string> messages, Author author, std::function<void()> onComplete);
  static void StopShowing();  // at once

  bool IsVisible() const { return isVisible; }
  void OnSkipButtonClick();
  void OnWake() override;
  void OnPointerClick(engine::PointerEvent&) override { OnSkipButtonClick(); }

private:
  engine::Task<> ShowAll(std::vector<std::string> messages, Author author);
  bool isVisible = false, isHiding = false;
  int turn = 0;  // grows with each dialog, so that what is left of the one before it ends
};

}  // namespace story
