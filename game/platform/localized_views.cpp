/*
 * Keeps texts, countdowns and sprites in the player's language. The base class subscribes to the
 * localization service on waking, and each change there calls the subclass's Refresh, which works
 * out its result anew from its own fields. The text and image views write into the component
 * beside them, while the countdown hands its string to listeners through an event.
 */
#include "game/platform/localized_views.h"

#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "engine/ui/graphic.h"
#include "engine/ui/text.h"
#include "game/foundation/container.h"
#include "game/foundation/time_provider.h"

namespace platform {

void LocalizedView::OnWake() {
  // Without the service there is nothing to follow, but the refresh below still runs once. The
  // handlers hold this view, so their subscriptions are kept as its members.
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
  // The localized words take the place of {0}: "({0})" around "Reward" gives "(Reward)".
  text->Value = Format.empty() ? Localize(Key) : engine::Format(Format, Localize(Key));
}

void LocalizedTimeToEventElement::Refresh() {
  auto* clock = Container::Find<TimeProvider>();
  if (!clock) return;
  // A moment that has passed counts as zero: 100 at the time 130 gives 0, not -30.
  auto left = std::max<std::int64_t>(0, timeToEnd - clock->GetUtcTime());
  Updated(engine::Format(localizeFormat ? Localize(format) : format, LocalizeDuration(left, timeFormat)));
}

Task<> LocalizedTimeToEventElement::Tick() {
  // The wait comes after the body of the loop, so the first refresh is immediate.
  for (;; co_await Delay(1)) Refresh();
}

struct LocalizeParameterizedText : LocalizedView {
  std::string Key;  // of a text with {0}, {1} …
  std::vector<std::string> Parameters;

protected:
  void Refresh() override {
    auto* text = Get<Text>();
    if (!text) return;
    // Without parameters the localized text is not formatted at all, so braces in it stay.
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
REFLECT(LocalizeText, LocalizedView, Key, Format, Show)
REFLECT(LocalizedTimeToEventElement, LocalizedView)
REFLECT(LocalizeParameterizedText, LocalizedView, Key, Parameters)
REFLECT(LanguageSpritePair, void, Language, Sprite)
REFLECT(LocalizeImage, LocalizedView, Sprites)

}  // namespace platform
