/*
 * Derives size, rarity, stars and colour of a picture, and writes a picture as JSON. WriteLevel
 * leaves out what the getters of LevelDef would work out again, so its comparisons and those
 * getters must keep the same defaults.
 */
#include "game/model/levels.h"

#include "game/model/sections.h"

namespace model {

REFLECT_ENUM(LevelSize, S, M, L, XL)
REFLECT_ENUM(LevelRarity, Common, Rare, Legendary)
REFLECT_ENUM(LevelTopic, Nature, Flowers, Animals, People, Birds, Fashion, Sports, Food, Music, Seasons, Cities,
             Transport, Interior, Sea, Abstraction, Fantasy, Professions, Space, Retro, Holidays)
REFLECT(LevelMutatorDef, void)
REFLECT(LevelDef, void, Id, Name, Image, Preview, SegmentsCount, Size, Rarity, RequiredEnergy, Quality, Mutators,
        Topics, Dates, Reward)
REFLECT(LevelsProgressDef, void, IsEnabled, Restriction, ContinueWithAd)
SECTION(LevelsProgressDef, "LevelsProgress")

LevelSize GetLevelSize(int segmentsCount) {
  // 350 segments are S, 351 and 650 M, 651 and 980 L, 981 XL; 0 gives S. Moving a bound changes
  // each picture whose file leaves Size out.
  return segmentsCount < 351    ? LevelSize::S
         : segmentsCount < 651  ? LevelSize::M
         : segmentsCount <= 980 ? LevelSize::L
                                : LevelSize::XL;
}
LevelRarity GetLevelRarity(int segmentsCount) {
  // 449 is Common, 450 and 625 are Rare, 626 is Legendary.
  return segmentsCount < 450 ? LevelRarity::Common : segmentsCount <= 625 ? LevelRarity::Rare : LevelRarity::Legendary;
}
// Counts on S being 0 and the sizes following in order: S gives 1 star, XL gives 4.
int GetStars(LevelSize size) { return static_cast<int>(size) + 1; }
// The values of LevelRarity are 0, 10 and 20, so a cast as for sizes would not do.
int GetStars(LevelRarity rarity) { return rarity == LevelRarity::Rare ? 2 : rarity == LevelRarity::Legendary ? 3 : 1; }
Color GetColor(LevelRarity rarity) {
  switch (rarity) {
    case LevelRarity::Rare: return {64 / 255.f, 131 / 255.f, 189 / 255.f, 1};
    case LevelRarity::Legendary: return {125 / 255.f, 50 / 255.f, 224 / 255.f, 1};
    default: return {230 / 255.f, 144 / 255.f, 105 / 255.f, 1};
  }
}

Json WriteLevel(const LevelDef& level) {
  JsonObject json;
  // An empty value is dropped just like the usual one, so a Name of empty text reads back as the
  // default.
  auto text = [&](const char* name, const std::string& value, const std::string& usual) {
    if (!value.empty() && value != usual) json[name] = value;
  };
  json["Id"] = level.Id;
  text("Name", level.GetName(), "level." + level.Id + ".name");
  text("Image", level.GetImage(), level.Id);
  text("Preview", level.GetPreview(), level.Id + "Preview");
  if (level.SegmentsCount > 0) json["SegmentsCount"] = level.SegmentsCount;
  // With 400 segments a size of M is left out, as GetLevelSize gives it anyway, while L is
  // written.
  if (level.GetSize() != GetLevelSize(level.SegmentsCount)) json["Size"] = EnumName(level.GetSize());
  if (level.GetRarity() != GetLevelRarity(level.SegmentsCount)) json["Rarity"] = EnumName(level.GetRarity());
  if (level.RequiredEnergy > 0) json["RequiredEnergy"] = level.RequiredEnergy;
  if (level.Quality > 0) json["Quality"] = level.Quality;
  if (!level.Mutators.empty()) json["Mutators"] = ToJson(level.Mutators);
  if (!level.Topics.empty()) json["Topics"] = ToJson(level.Topics);
  if (!level.Dates.empty()) json["Dates"] = ToJson(level.Dates);
  if (level.Reward) json["Reward"] = ToJson(level.Reward);
  return json;
}

}  // namespace model
