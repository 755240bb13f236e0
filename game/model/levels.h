#pragma once
#include "engine/core/json.h"
#include "engine/core/math.h"
#include "game/model/rewards.h"

namespace play {
struct RuntimeCoreDef;
}

namespace model {

enum class LevelSize { S, M, L, XL };
enum class LevelRarity { Common = 0, Rare = 10, Legendary = 20 };
enum class LevelTopic {
  Nature = 10,
  Flowers = 20,
  Animals = 30,
  People = 40,
  Birds = 50,
  Fashion = 60,
  Sports = 70,
  Food = 80,
  Music = 200,
  Seasons = 210,
  Cities = 220,
  Transport = 230,
  Interior = 240,
  Sea = 250,
  Abstraction = 260,
  Fantasy = 270,
  Professions = 280,
  Space = 290,
  Retro = 300,
  Holidays = 310
};

LevelSize GetLevelSize(int segmentsCount);
LevelRarity GetLevelRarity(int segmentsCount);
int GetStars(LevelSize size);
int GetStars(LevelRarity rarity);
Color GetColor(LevelRarity rarity);

// Changes the rules for a picture that has it. Each lies beside what it changes.
struct LevelMutatorDef {
  virtual ~LevelMutatorDef() = default;
  virtual void Apply(play::RuntimeCoreDef& core) const = 0;
};
using LevelMutators = std::vector<std::shared_ptr<LevelMutatorDef>>;

// A picture to paint. Files leave out what follows from the id and the number of segments.
struct LevelDef {
  std::string Id;
  std::optional<std::string> Name, Image, Preview;  // see the functions
  int SegmentsCount = 0;
  std::optional<LevelSize> Size;
  std::optional<LevelRarity> Rarity;
  int RequiredEnergy = 0;  // to start it
  int Quality = 0;         // stars beyond those for its size
  LevelMutators Mutators;
  std::vector<LevelTopic> Topics;
  std::vector<std::string> Dates;  // "2024.03.15"
  model::Reward Reward;

  std::string GetName() const { return Name.value_or("level." + Id + ".name"); }
  std::string GetImage() const { return Image.value_or(Id); }
  std::string GetPreview() const { return Preview.value_or(Id + "Preview"); }
  LevelSize GetSize() const { return Size.value_or(GetLevelSize(SegmentsCount)); }
  LevelRarity GetRarity() const { return Rarity.value_or(GetLevelRarity(SegmentsCount)); }
  int GetStarsBySize(bool includingQuality) const { return GetStars(GetSize()) + (includingQuality ? Quality : 0); }
  int GetStarsByRarity() const { return GetStars(GetRarity()); }
  std::optional<LevelTopic> GetTopic() const { return Topics.empty() ? std::nullopt : std::optional(Topics[0]); }
  std::string GetDate() const { return Dates.empty() ? "" : Dates[0]; }
  std::string GetMonth() const { return GetDate().size() < 7 ? "" : GetDate().substr(0, 7); }
};
Json WriteLevel(const LevelDef& level);  // as short as it can be

struct LevelsProgressDef {
  bool IsEnabled = false;  // what was painted stays for the next time
  Restrictions Restriction;
  bool ContinueWithAd = false;  // in the older looks whoever goes on watches an ad, or takes a ticket
};

}  // namespace model
