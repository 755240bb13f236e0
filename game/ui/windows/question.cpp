/*
 * Turns a closed window into an answer: the flag is set before Destroy, since Ask reads it
 * afterwards.
 */
#include "game/ui/windows/question.h"

namespace ui {

REFLECT(Question, Window, OnAcceptButtonClick)

void Question::OnAcceptButtonClick() {
  IsAccepted = true;
  Destroy();
}

Task<bool> Ask(std::shared_ptr<Question> question) {
  question->SetActive(true);
  co_await question->WhenDestroyed();
  co_return question->IsAccepted;
}

}  // namespace ui
