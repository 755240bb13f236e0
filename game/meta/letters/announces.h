#pragma once
#include "game/model/rewards.h"

// Letters that wait at home, with something in them. Each comes once, as soon as its conditions hold.
namespace meta {

struct AnnounceDef {
  std::string Id, Icon, Message;  // a sprite; the key of the text. Message.from signs it
  model::Reward Reward;
  model::Restrictions Restriction;
};
struct AnnouncesDef {
  std::vector<AnnounceDef> Items;  // in the order in which they are shown
};
struct AnnouncesData {
  std::vector<std::string> SeenAnnounces;
};

class AnnouncesController {
public:
  AnnouncesController(AnnouncesData& data, AnnouncesDef& def, model::RewardsController& rewards)
      : data(data), def(def), rewards(rewards) {}
  std::vector<AnnounceDef> GetNewAnnounces() const;
  void MarkAnnounceAsSeen(const std::string& id);  // gives what was in it, once. Throws when there is none

private:
  bool IsSeen(const std::string& id) const { return std::ranges::count(data.SeenAnnounces, id) > 0; }
  AnnouncesData& data;
  AnnouncesDef& def;
  model::RewardsController& rewards;
};

}  // namespace meta
