#include "game/platform/localized_views.h"

#include "engine/core/format.h"
#include "engine/ui/graphic.h"
#include "engine/ui/text.h"
#include "game/foundation/container.h"
#include "game/platform/localization.h"

namespace platform {

void LocalizedView::OnWake() {
  if (auto* service = Container::Find<LocalizationService>()) {
    language = service->OnCurrentLanguageChanged.Subscribe([this] { Refresh(); });
    words = service->OnLocalizationUpdated.Subscribe([this] { Refresh(); });
  }
  Refresh();
}

void LocalizeText::Show(std::string key) {
  Key = std::move(key);
  Refresh();
}

void LocalizeText::Refresh() {
  auto* text = Get<Text>();
  if (!text || Key.empty()) return;
  text->Value = Format.empty() ? Localize(Key) : engine::Format(Format, Localize(Key));
}

struct LocalizeParameterizedText : LocalizedView {
  std::string Key;  // of a text with {0}, {1} …
  std::vector<std::string> Parameters;

protected:
  void Refresh() override {
    auto* text = Get<Text>();
    if (!text) return;
    std::vector<FormatArgument> values(Parameters.begin(), Parameters.end());
    text->Value = values.empty() ? Localize(Key) : FormatAll(Localize(Key), values);
  }
};

struct LanguageSpritePair {
  platform::Language Language{};
  Asset<engine::Sprite> Sprite;
};

// An image with words in it:
//   <Image Sprite="Signs/open"/> <LocalizeImage> <Sprite Language="German" Sprite="Signs/offen"/> </LocalizeImage>
struct LocalizeImage : LocalizedView {
  std::vector<LanguageSpritePair> Sprites;  // the image stays for languages without one

protected:
  void Refresh() override {
    auto* image = Get<Image>();
    auto* service = Container::Find<LocalizationService>();
    if (!image || !service) return;
    auto found = std::ranges::find(Sprites, service->CurrentLanguage(), &LanguageSpritePair::Language);
    if (found != Sprites.end()) image->Sprite = found->Sprite;
  }
};

REFLECT(LocalizedView, Component)
REFLECT(LocalizeText, LocalizedView, Key, Format)
REFLECT(LocalizeParameterizedText, LocalizedView, Key, Parameters)
REFLECT(LanguageSpritePair, void, Language, Sprite)
REFLECT(LocalizeImage, LocalizedView, Sprites)

}  // namespace platform
