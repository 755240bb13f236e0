/*
 * Registers the emoji data for reflection and looks up entries and voices, throwing on a bad index
 * or gender.
 */
#include "game/ui/motion/emoji_store.h"

namespace ui {

REFLECT_ENUM(HeroGender, Male, Female)
REFLECT(EmojiData, void, Text, Icon, MaleVoice, FemaleVoice)
REFLECT(EmojiStore, void, emojies)

const Asset<Sound>& EmojiData::GetVoice(HeroGender gender) const {
  if (gender == HeroGender::Female) return FemaleVoice;
  if (gender == HeroGender::Male) return MaleVoice;
  // Reached only by a value outside the enum's two names, such as a cast number.
  throw std::out_of_range("gender");
}

const EmojiData& EmojiStore::GetEmoji(int index) const {
  if (index < 0 || index >= std::ssize(emojies)) throw std::out_of_range("Неверный индекс для emoji");
  return emojies[index];
}

}  // namespace ui
