/*
 * Adds commands for test scripts: one changes the language, one checks that visible texts can be
 * read, and one repeats that check in each supported language. They build on each other by looking
 * one another up by name in Command::All.
 */
#include "engine/core/reflect.h"
#include "engine/scene/scene.h"
#include "engine/ui/text.h"
#include "game/foundation/container.h"
#include "game/platform/localization.h"
#include "tools/player/command.h"

namespace platform {
namespace {

const ::Command change("language NAME", [](TestGame& game, Words& words) {
  auto name = words.Next();
  auto value = EnumValueOf(typeid(Language), name);
  if (!value) throw std::runtime_error("there is no language " + name);
  Get<LocalizationService>().Choose(static_cast<Language>(*value));
});

const ::Command readable("readable", [](TestGame& game, Words& words) {
  std::string faults;
  for (auto* text : Scene::All<Text>())
    if (text->IsActive() && !text->IsReadable()) faults += "\n" + text->Object().Path() + " \"" + text->Value + "\"";
  // Thrown only after all texts are seen, so that one run names every fault; "apart" then runs
  // only if there is none.
  if (!faults.empty()) throw std::runtime_error("texts that are cut off, or lack letters:" + faults);
  ::Command::All().at("apart").run(game, words);
});

const ::Command all("languages", [](TestGame& game, Words& words) {
  auto& service = Get<LocalizationService>();
  auto before = service.CurrentLanguage();
  std::string faults;
  game.Advance(.5);  // what has just opened may still be on its way in
  for (auto language : service.SupportedLanguages()) {
    // SetLanguage rather than Choose, so that the player's stored choice stays untouched.
    service.SetLanguage(language);
    game.Advance(TestGame::FrameTime);
    try {
      ::Command::All().at("readable").run(game, words);
    } catch (const std::exception& error) {
      faults += "\n" + EnumName(language) + ": " + error.what();
    }
  }
  // Set back before the throw, so that a failed check does not leave the game in the last language
  // tried.
  service.SetLanguage(before);
  if (!faults.empty()) throw std::runtime_error(faults.substr(1));
});

}  // namespace
}  // namespace platform
