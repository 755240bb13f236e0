#pragma once
#include <string>
#include <vector>

namespace analytics {

struct FunnelTagInfo {
  std::string Tag;
  int LastIndex = 0;  // how many of its steps were reported
};
struct FunnelsData {
  std::vector<std::string> CompletedSteps;
  std::vector<FunnelTagInfo> TagInfos;
  int LoadingIndex = 0;  // how often the game was started
};

// How far players get, through the start of the game and their first hours. Each step of content/records/Funnels.json
// is reported once in a player's life:
//
//   Get<FunnelController>().RegisterStep("StartIntro");
//
// Steps that are reached before the player's state is there are told as soon as it is.
class FunnelController {
public:
  FunnelController();
  void Initialize();  // the player's state was restored
  void RegisterStep(const std::string& id);

private:
  struct FunnelStepData {
    std::string Id, Tag;
    bool Ignore, SaveLocal;
    int Index;  // within its funnel, from 1
  };
  void Register(const std::string& id, int time);
  void Send(const FunnelStepData& step, int time);
  std::vector<FunnelStepData> funnelSteps;
  std::vector<std::pair<std::string, int>> waiting;  // with the second at which they were reached
  bool isInitialized = false;
};

}  // namespace analytics
