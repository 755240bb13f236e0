/*
 * Shows every supported language as a card of sample texts, each in the card's own language and
 * not in the current one. On wake the page makes one card for each language, fills them and hands
 * over the model; later a change of language runs the same refresh. Choosing a card only tells the
 * localization service, so the mark of the chosen card moves when the service's event leads back
 * to Refresh.
 */
#include "game/binding/binding.h"
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/container.h"
#include "game/foundation/time_provider.h"
#include "game/platform/localization.h"

namespace gallery {
namespace {

// A language in its own words, whichever one the game speaks.
struct LanguageCard : Context {
  platform::Language language{};
  Property<std::string> Script, Name, Button, Sentence;
  Property<bool> IsChosen;

  explicit LanguageCard(platform::Language language = {}) : language(language) {}
  void Refresh() {
    auto& words = Get<platform::LocalizationService>();
    // A key without an entry shows as the key itself, while an entry that lacks this language
    // gives an empty text.
    auto in = [&](const std::string& key) {
      auto* entry = words.GetLocalization(key);
      return entry ? entry->Translations[static_cast<int>(language)].value_or("") : key;
    };
    Script = platform::GetScript(language);
    Name = in("ui.language." + EnumName(language));
    Button = in("ui.common.continue");
    Sentence = in("ui.SocialServiceConnectedWindow.ErrorMessage");
    IsChosen = words.CurrentLanguage() == language;
  }
  void Choose() { Get<platform::LocalizationService>().Choose(language); }
};
REFLECT(LanguageCard, Context, Script, Name, Button, Sentence, IsChosen, Choose)

struct LanguagesModel : Context {
  Collection<LanguageCard> Languages;
  Property<int> Patches{30};
  Property<std::int64_t> Tomorrow;
};
REFLECT(LanguagesModel, Context, Languages, Patches, Tomorrow)

struct LanguagesPage : DataContext {
  void OnWake() override {
    auto& words = Container::Get<platform::LocalizationService>();
    for (auto language : words.SupportedLanguages()) model->Languages.Add(std::make_shared<LanguageCard>(language));
    // 93784 seconds are 1 day, 2 hours, 3 minutes and 4 seconds, so each unit of a countdown
    // starts with a different number.
    model->Tomorrow = Container::Get<TimeProvider>().GetUtcTime() + 93784;
    Refresh();
    changed = words.OnCurrentLanguageChanged.Subscribe([this] { Refresh(); });
    Context = model;
  }

private:
  std::shared_ptr<LanguagesModel> model = std::make_shared<LanguagesModel>();
  Subscription changed;
  void Refresh() {
    for (auto card : model->Languages) card->Refresh();
  }
};
REFLECT(LanguagesPage, DataContext)

}  // namespace
}  // namespace gallery
