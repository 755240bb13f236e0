/*
 * Lists the supported languages, marks the present one and switches to the one that is tapped.
 * Each item only reports its tap; the window decides what follows and tells the
 * LocalizationService. The row in the settings opens the window by its name and shows the present
 * language beside it.
 */
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/container.h"
#include "game/meta/settings/settings_window.h"
#include "game/platform/localization.h"
#include "game/ui/windows/window.h"

namespace meta {

using platform::LocalizationService;

// In its own words, so that a player who can't read the present ones finds the way back.
struct LanguageItem : Context {
  platform::Language Language{};
  Property<std::string> Name, Script;
  Property<bool> IsSelected;
  Event<> Clicked;

  explicit LanguageItem(platform::Language language = {})
      : Language(language), Name("ui.language." + EnumName(language)), Script(platform::GetScript(language)) {}
  void OnClick() { Clicked(); }
};
REFLECT(LanguageItem, Context, Name, Script, IsSelected, OnClick)

struct LanguageWindow : ui::Window {
  Collection<LanguageItem> Items;

  LanguageWindow() {
    auto& service = Get<LocalizationService>();
    service.Keep();  // whoever has looked at them keeps his, whatever the device speaks later
    for (auto language : service.SupportedLanguages()) {
      auto item = std::make_shared<LanguageItem>(language);
      item->IsSelected = language == service.CurrentLanguage();
      item->Clicked.Always([this, language] { Choose(language); });
      Items.Add(std::move(item));
    }
  }

private:
  void Choose(platform::Language language) {
    auto& service = Get<LocalizationService>();
    // A tap on the present language changes nothing and leaves the window open.
    if (language == service.CurrentLanguage()) return;
    // The mark moves by comparing each item with the choice, so exactly the chosen language bears
    // it. Destroy comes last, when nothing here needs the window any more.
    for (auto item : Items) item->IsSelected = item->Language == language;
    service.Choose(language);
    Destroy();
  }
};
REFLECT(LanguageWindow, ui::Window, Items)

SETTING(
    "Language", .Place = After("Account"), .Icon = "Icons/book", .Act = [] { ui::Window::Open("LanguageWindow"); },
    .Value = [] { return "ui.language." + EnumName(Get<LocalizationService>().CurrentLanguage()); })

}  // namespace meta
