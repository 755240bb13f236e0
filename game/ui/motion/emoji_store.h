#pragma once
#include "engine/audio/audio.h"
#include "engine/render/texture.h"

namespace ui {

enum class HeroGender { Male = 0, Female = 1 };

// A face with which people answer.
struct EmojiData {
  std::string Text;  // its key
  engine::Asset<engine::Sprite> Icon;
  engine::Asset<engine::Sound> MaleVoice, FemaleVoice;

  const engine::Asset<engine::Sound>& GetVoice(HeroGender gender) const;
};

// All of them, by the number that scenes and quests name: LoadNow<EmojiStore>("Settings/EmojiStore").
struct EmojiStore {
  std::vector<EmojiData> emojies;
  const EmojiData& GetEmoji(int index) const;
};

}  // namespace ui
