#include "engine/ui/controls.h"
#include "engine/ui/graphic.h"
#include "game/platform/localized_views.h"
#include "game/ui/motion/emoji_store.h"
#include "game/ui/sound/sound_manager.h"

namespace gallery {

// A card for each emoji; a tap lets it speak, in one voice and then in the other.
struct EmojiCards : Component {
  Ref<Node> Card;

  void OnStart() override {
    auto store = LoadNow<ui::EmojiStore>("Settings/EmojiStore");
    if (!store || !Card) return;
    for (auto& emoji : store->emojies) {
      Node& card = Instantiate(*Card, &Object());
      card.SetActive(true);
      card.Find("Content/Face")->Get<Image>()->Sprite = emoji.Icon;
      card.Find("Content/Text")->Get<platform::LocalizeText>()->Show(emoji.Text);
      card.Get<Button>()->Clicked.Always([store, &emoji, male = false]() mutable {
        auto gender = std::exchange(male, !male) ? ui::HeroGender::Male : ui::HeroGender::Female;
        ui::SoundManager::PlayEffect(emoji.GetVoice(gender), ui::SoundChannelType::UI);
      });
    }
  }
};
REFLECT(EmojiCards, Component, Card)

}  // namespace gallery
