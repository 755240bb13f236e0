#pragma once
#include "game/story/plays/cast.h"
#include "game/story/plays/tracks.h"

namespace story {

// Reads a play from top to bottom, with a clock of its own, and writes down the clips of its timeline.
class PlayReader {
public:
  PlayReader(const Play& play, Node* room);
  Staging Read();

private:
  using Values = WrittenClip::Values;
  using Running = std::map<std::string, std::vector<std::size_t>>;  // clips of a track that go on until the next

  static constexpr float Beat = .8f;  // a moment in which nobody speaks
  static constexpr float Forever = 1e6f;

  const Play& play;
  Mistakes mistakes;
  Cast cast;
  Staging result;
  std::vector<WrittenClip> clips;
  std::string group = "Base";  // of the tracks on which they lie: a branch has its own
  float now = .2f;             // where the next clip begins
  float busy = .2f;            // when all that has begun is over

  void Error(const std::string& what) { mistakes.Add(what); }
  std::size_t Add(std::string track, std::string kind, Values values, float length);
  float Signal(std::string kind, Values values);  // something that changes at once. Answers 0: it takes no time
  void End(const std::string& track, float at);

  // What people do.
  std::map<std::string, std::string> posture;  // Idle, Sit or Lie
  std::map<std::string, float> until;          // when somebody has done what he does
  Running running;
  void Act(const std::string& who, std::string kind, Values values, float length);
  void Idle(const std::string& who, float from);
  void Gesture(const std::string& who, const std::string& clip, float length);

  // The picture.
  struct Shot {
    std::size_t clip;
    Vec3 low, high;  // what it has to show
  };
  std::map<std::string, Shot> shots;  // of the camera, in each group
  int linesInShot = 0;
  void Look(const std::string& at, float floor = .27f);
  bool Shows(const std::string& what);
  void Include(Vec3 at);
  void Include(Shot& shot, Vec3 at);

  // Directions: directions.cpp.
  struct Direction {
    std::string text;
    std::string who, verb, what, how;  // its words
  };
  Values rewards;  // how the player gets them at the end
  void DirectAll(const std::string& text);
  float Direct(const std::string& text);  // a single one. Answers how long it takes
  float DirectPerson(const Direction& direction);
  std::optional<float> DirectRoom(const Direction& direction);  // nothing: it is about something else
  std::optional<float> DirectGame(const Direction& direction);
  float PlayClip(const std::string& text);

  // What the player does, and where it leads.
  float skipFrom = 0, recalled = -1;  // since when he can skip; when an earlier answer was last recalled
  int slots = 0, choices = 0;
  void EndSkip();
  void Choose(const std::string& slot);
  void Ask(const std::string& text);
  bool answered = false, branching = false;
  float branchStart = 0, branchEnd = 0;
  std::map<std::string, float> ends;  // of the branches
  Running before, after;              // what went on when they began, and what goes on when they have ended
  void BeginBranch(const std::string& which);
  void Keep();
  void EndBranches();

  // Words.
  int line = 0, branchLine = 0, lastLine = 0;  // they are counted in each branch
  std::string Key(const std::string& text, const std::string& who, const std::string& place);
  void Say(const std::string& text);
  void Begin(const std::string& text);
};

}  // namespace story
