#include "game/story/scenes/play.h"

#include <cctype>
#include <set>
#include <sstream>

#include "engine/assets/asset.h"
#include "engine/core/convert.h"
#include "engine/core/text.h"
#include "game/story/scenes/clips.h"

namespace story {
namespace {

constexpr float Beat = .8f, Fade = .15f, LineTime = .5f, WalkSpeed = 1.2f, FastSpeed = 2.4f;
constexpr float Forever = 1e6f;
constexpr std::size_t LongestLine = 90;

const std::set<std::string, std::less<>> Moods{"Smile", "Shrug", "Heart", "Laugh", "Wide", "Tear", "Bulb", "Brow"};
const std::map<std::string, std::string, std::less<>> Hours{{"morning", "8"},    {"noon", "12"},  {"day", "14"},
                                                            {"afternoon", "16"}, {"dusk", "19"},  {"night", "23"},
                                                            {"evening", "20"},   {"rain", "Rain"}};

Node* FindBelow(Node& top, std::string_view name) {
  if (top.Name == name) return &top;
  for (auto& child : top.Children())
    if (auto* found = FindBelow(*child, name)) return found;
  return nullptr;
}

using Values = std::vector<std::pair<const char*, std::string>>;

struct Written {
  std::string group, track, kind;
  Values values;
  float from, to;
  int line;
};

// Reads a play from top to bottom, with a clock of its own.
struct Reader {
  using Running = std::map<std::string, std::vector<std::size_t>>;  // clips of a track that go on until the next

  const Play& play;
  Node* room;
  Staging result{};
  std::vector<Written> clips{};
  std::map<std::string, Vec3> where{};          // each person
  std::map<std::string, std::string> places{};  // and what the place is called
  std::map<std::string, std::string> posture{};
  std::set<std::string> shown{};  // things that the scene brought
  Running running{}, before{}, after{};
  std::string group = "Base";
  float now = .2f, busy = .2f, skipFrom = 0, branchStart = 0, branchEnd = 0;
  int lineOfFile = 0, line = 0, branchLine = 0, lastLine = 0, slots = 0, choices = 0;
  bool answered = false, branching = false;
  std::map<std::string, float> ends{};  // of the branches

  void Error(const std::string& what) {
    result.Errors.push_back(play.File + ":" + std::to_string(lineOfFile) + ": " + what);
  }

  // ---- places ----

  Node* FindPlace(const std::string& what) const { return room ? story::FindPlace(*room, what) : nullptr; }
  Vec3 PlaceOf(const std::string& what) {
    if (auto person = where.find(what); person != where.end()) return person->second;
    Node* place = FindPlace(what);
    bool isFar = what.starts_with("Tram") && (!place || play.Location != "Stop");  // or seen through a window
    if (!room || isFar) return {0, 0, 99};
    if (!place) return Error("there is no place " + what + " in " + play.Location), Vec3{};
    Node* front = FindBelow(*place, "Front");
    return room->ToLocal((front ? front : place)->Position());
  }
  // Nobody stands in somebody else: he stops beside him.
  Vec3 Free(const std::string& who, Vec3 at) const {
    for (auto aside : {Vec3{}, Vec3{.8f, 0, 0}, Vec3{-.8f, 0, 0}, Vec3{.4f, 0, -.8f}, Vec3{-.4f, 0, -.8f}})
      if (std::ranges::none_of(where, [&](auto& p) { return p.first != who && Distance(p.second, at + aside) < .5f; }))
        return at + aside;
    return at + Vec3{0, 0, -1.6f};
  }
  std::string SeatOf(const std::string& what) const {  // the first free one there
    if (what.starts_with("Tram")) return what;
    for (int seat = 1; seat < 9; ++seat) {
      auto name = what + "/Seat" + std::to_string(seat);
      if (std::ranges::none_of(places, [&](auto& p) { return p.second == name; })) return name;
    }
    return what;
  }

  // ---- clips ----

  std::size_t Add(std::string track, std::string kind, Values values, float length) {
    clips.push_back({group, std::move(track), std::move(kind), std::move(values), now, now + length, lineOfFile});
    return clips.size() - 1;
  }
  void End(const std::string& track, float at) {
    for (auto clip : running[track]) clips[clip].to = std::max(clips[clip].from, at);
    running[track].clear();
  }
  // What somebody does goes on until the next thing fades in.
  void Act(const std::string& who, std::string kind, Values values, float length) {
    auto track = "HeroControl " + who;
    if (who != "Tram") result.People.insert(who);
    values.emplace_back("Position", ToText(where[who]));
    if (Node* place = FindPlace(places[who])) {
      float yaw = place->LocalRotation().ToEuler().y;
      constexpr float Side = 62;  // from the viewer: on a stage nobody turns his back
      if (std::abs(yaw - 180) > Side) yaw = where[who].x < 0 ? 180 - Side : 180 + Side;
      values.emplace_back("Yaw", ToText(yaw));
    }
    // What would begin at the same moment never does.
    std::erase_if(running[track], [&](auto clip) { return clips[clip].from >= now && (clips[clip].to = -1, true); });
    End(track, now + Fade);
    running[track] = {Add(track, std::move(kind), std::move(values), length)};
  }
  void Idle(const std::string& who, float from) {
    float back = std::exchange(now, from);
    Act(who, "ActionHeroWeak", {{"Point", places[who]}, {"ClipName", posture[who].empty() ? "Idle" : posture[who]}}, 0);
    now = back;
  }

  // One direction. Answers how long it takes.
  float Direct(const std::string& text) {
    std::istringstream in(text);
    std::string who, verb, what, how;
    in >> who >> verb >> what >> how;
    if (who == "beat") return std::stof(verb) * Beat;
    if (who == "sound") return Add("GameControl Sounds", "Sound", {{"Sound", verb}}, 1), 0;
    if (who == "camera") {
      if (verb != "all" && !shown.contains(verb)) PlaceOf(verb);
      return Add("GameControl Cameras", "Camera", {{"Place", verb}}, 1), 0;
    }
    if (who == "install") {
      if (room && !FindPlace(verb)) Error("there is no slot " + verb + " in " + play.Location);
      return Add("Signals", "SetSlotItem", {{"SlotId", verb}, {"ItemId", what}}, 1), 0;
    }
    if (who == "show" || who == "hide") {
      if (!where.contains(verb)) shown.insert(verb);
      return Add("GameControl Things", "ShowThing", {{"Id", verb}, {"Activate", who == "show" ? "true" : "false"}}, 1),
             0;
    }
    if (who == "set") return Add("Signals", "SetVariable", {{"Id", verb}, {"Value", what}}, .1f), 0;
    if (who == "hour") {
      if (what != "to") Error("an hour goes from one to another: hour 4 to 7");
      return Add("GameControl Hour", "WeatherControl", {{"From", verb}, {"To", how}, {"FadeIn", "3"}}, 3), 3;
    }
    if (who == "fade")
      return Add("GameControl Fade", "ShowScreen",
                 {{"Template", "UI/QuestScreen/Dark"}, {"FadeIn", ".35"}, {"FadeOut", ".35"}}, 1),
             1;
    if (who == "letter" || who == "tutorial") {  // the player must not miss them
      EndSkip();
      Add("GameControl", who == "letter" ? "ShowLetterWindow" : "CheckTutorial", {{"Id", verb}}, .5f);
      skipFrom = now + .5f;
      return .5f;
    }

    if (who == "skins") {  // at a slot, out of a set
      now = busy;
      EndSkip();
      Add("GameControl", "PreviewSkins", {{"SlotId", verb}, {"PreviewId", what}}, 1);
      now = busy = skipFrom = now + 1 + Beat;
      return 0;
    }

    // All others begin with a person.
    if (verb == "off") return where[who] = {0, -99, 0}, 0;  // can be heard, not seen
    if (verb == "at" || verb == "sits" || verb == "lies") {
      bool stands = verb == "at";
      posture[who] = stands ? "Idle" : verb == "sits" ? "Sit" : "Lie";
      places[who] = stands ? what : SeatOf(what);
      where[who] = stands ? Free(who, PlaceOf(what)) : PlaceOf(what);
      return Idle(who, now), stands ? 0 : .6f;
    }
    if (!where.contains(who) && who != "Tram") Error(who + " isn't in the scene yet");
    if (verb == "holds") {
      auto track = "HeroSocketControl " + who;
      return running[track].push_back(Add(track, "HeroSocket", {{"Item", what}}, Forever)), 0;
    }
    if (verb == "drops") return End("HeroSocketControl " + who, now), 0;
    if (verb == "goes") {
      auto at = Free(who, PlaceOf(what));
      float length = std::max(.3f, Distance(at, where[who]) / (how == "fast" ? FastSpeed : WalkSpeed));
      if (length > 8) length = 1;  // he comes from outside
      where[who] = at, places[who] = what, posture[who] = "Idle";
      Act(who, "MoveHeroWeak", {{"Point", what}, {"ClipName", "Hop"}}, length);
      Idle(who, now + length);
      return length;
    }
    if (verb.empty() || !std::isupper(static_cast<unsigned char>(verb[0])))
      return Error("what does this mean? " + text), 0;
    float length = who == "Tram" ? 2 : 1;  // any clip of his own: Press, Point, Turn
    Act(who, "ActionHeroWeak", {{"Point", places[who]}, {"ClipName", verb}}, length);
    Idle(who, now + length);
    return length;
  }
  void DirectAll(const std::string& text) {
    now = busy;
    float longest = 0;
    for (std::size_t from = 1; from < text.size();) {
      auto to = std::min(text.find(" + ", from), text.size());
      longest = std::max(longest, Direct(text.substr(from, to - from)));
      from = to + 3;
    }
    // Who speaks next may begin while the others still walk: his clip lasts as long as they do.
    busy = std::max(busy, now + longest);
    if (text.starts_with("> beat")) now = busy;
  }

  // ---- branches ----

  void EndSkip() {  // nothing is skipped across what the player does
    if (now - skipFrom > 1) clips.push_back({"Base", "CutsceneSkip", "CutsceneSkip", {}, skipFrom, now, lineOfFile});
  }
  // What went on before goes on in both branches, each of which may end it.
  void BeginBranch(const std::string& which) {
    if (!answered) return Error("no choice comes before this branch");
    if (!branching) {
      branching = true, branchStart = branchEnd = busy, branchLine = lastLine = line;
      ends.clear(), after.clear(), before = running;
      for (auto& [track, on] : before)
        for (auto clip : on) clips[clip].to = std::max(clips[clip].from, branchStart);
    } else {
      Keep();
    }
    group = which, now = busy = branchStart, line = branchLine, running.clear();
    ends[group] = branchStart;
    for (auto& [track, on] : before)
      for (auto clip : on) {
        auto copy = clips[clip];
        copy.group = group, copy.from = branchStart, copy.to = Forever;
        clips.push_back(copy);
        running[track].push_back(clips.size() - 1);
      }
  }
  void Keep() {
    for (auto& [track, on] : running) after[track].insert(after[track].end(), on.begin(), on.end());
    lastLine = std::max(lastLine, line);
  }
  void EndBranches() {
    if (!branching) return;
    for (auto* other : {"GroupA", "GroupB"})
      if (!ends.contains(other)) BeginBranch(other);
    Keep();
    for (auto& [of, end] : ends)
      if (end < branchEnd) clips.push_back({of, "ForwardSkip", "ForwardSkip", {}, end, branchEnd, lineOfFile});
    running = after, now = busy = branchEnd, line = lastLine, group = "Base", branching = false;
  }

  // ---- words ----

  std::string Key(const std::string& text, const std::string& who, const std::string& place) {
    auto key = play.Name + "." + place;
    if (CodePoints(text) > LongestLine) Error(std::to_string(CodePoints(text)) + " letters: " + text);
    result.Lines.push_back({key, who, text});
    return key;
  }
  void Say(const std::string& text) {
    auto colon = text.find(": ");
    if (colon == text.npos) return Error("what does this mean? " + text);
    std::string who = text.substr(0, colon), said = text.substr(colon + 2), mood;
    if (auto end = said.find(") "); said.starts_with('(') && end != said.npos) {
      mood = said.substr(1, end - 1), said = said.substr(end + 2);
      if (!Moods.contains(mood)) Error("there is no mood " + mood);
    }
    auto second = who.find(" and ");  // "Odile and Emil": one bubble for both
    std::string first = who.substr(0, second), other = second == who.npos ? "" : who.substr(second + 5);
    for (auto& one : {first, other})
      if (!one.empty() && !where.contains(one)) Error(one + " speaks, but isn't in the scene");
    float length = std::max(LineTime, busy - now);  // the player pauses at its end, when nobody walks any more
    auto key = Key(said, who, std::to_string(++line) + (branching ? group.substr(5) : ""));
    Add("Dialog " + first, "Dialog",
        {{"Key", key}, {"Message", said}, {"Speaker", first}, {"Other", other}, {"Mood", mood}}, length);
    now = busy = now + length;
  }

  // ? A "Rooms." | B "Soup." 60 gold          ? ChoiceSign A Rooms | B Soup
  void Ask(const std::string& text) {
    now = busy;
    if (branching) Error("a choice within a branch");
    auto bar = text.find(" | B "), a = text.find("A ");
    if (a == text.npos || bar == text.npos) return Error("a choice needs A and B");
    std::string first = text.substr(a + 2, bar - a - 2), second = text.substr(bar + 5);
    if (text.starts_with("? A \"")) {
      auto quoted = [&](const std::string& from) {
        auto end = from.rfind('"');
        return end == 0 || end == from.npos ? (Error("an answer stands between quotes"), from)
                                            : from.substr(1, end - 1);
      };
      std::string price = "0";
      if (auto gold = second.rfind(" gold"); gold != second.npos && gold > second.rfind('"'))
        price = second.substr(second.rfind('"') + 2, gold - second.rfind('"') - 2);
      // The question is the line before it: it stays while one thinks.
      Values values;
      std::string speaker;
      if (!clips.empty() && clips.back().kind == "Dialog") {
        values = clips.back().values, speaker = clips.back().track;
        now = busy = clips.back().from;
        clips.pop_back();
      } else {
        Error("the line before a choice is its question");
      }
      EndSkip();
      auto number = ++choices > 1 ? std::to_string(choices) : "";
      values.insert(values.end(), {{"KeyA", Key(quoted(first), "", "Answer" + number + "A")},
                                   {"AnswerA", quoted(first)},
                                   {"KeyB", Key(quoted(second), "", "Answer" + number + "B")},
                                   {"AnswerB", quoted(second)},
                                   {"Price", price}});
      Add(speaker, "Choice", values, .5f);
    } else {
      EndSkip();
      Add("Dialog", "RecalledChoice", {{"Variable", text.substr(2, a - 3)}, {"ValueB", second}}, .1f);
    }
    now = busy = skipFrom = clips.back().to;
    answered = true;
  }

  void Choose(const std::string& slot) {
    now = busy;
    EndSkip();
    if (room && !FindPlace(slot)) Error("there is no slot " + slot + " in " + play.Location);
    for (auto& [who, place] : places)
      if (place.starts_with(slot + "/Seat")) Error(who + " sits on what is being chosen");
    if (++slots > 1) Error("more than one slot");
    Add("GameControl", "ChangeSlot", {{"SlotId", slot}}, 1);
    now = busy = skipFrom = now + 1 + Beat;  // a moment of silence: colour is the event
  }

  // "Home, noon. Mira sits Sofa. Emil off."
  void Begin(const std::string& text) {
    auto comma = text.find(", "), dot = text.find('.');
    if (comma == text.npos || dot == text.npos || comma > dot)
      return Error("the first line says place, hour and who is there");
    auto hour = text.substr(comma + 2, dot - comma - 2);
    if (!Hours.contains(hour)) return Error("there is no hour " + hour);
    now = 0;
    Add("Signals", "SetVariable", {{"Id", "Hour"}, {"Value", Hours.find(hour)->second}}, .1f);
    Add("GameControl Cameras", "Camera", {{"Place", "all"}}, .1f);
    now = .2f;
    std::istringstream people(text.substr(dot + 1));
    for (std::string part; std::getline(people, part, '.');)
      if (part.size() > 2) Direct(part);
  }

  void Read() {
    for (auto& text : play.Lines) {
      if (++lineOfFile == 1) {
        Begin(text);
        continue;
      }
      if (text.empty()) EndBranches();
      if (text.empty() || text[0] == '(') continue;
      if (text[0] == '>') DirectAll(text);
      else if (text.starts_with("@ ")) Choose(text.substr(2));
      else if (text[0] == '?') Ask(text);
      else if (text == "A:" || text == "B:") BeginBranch(text == "A:" ? "GroupA" : "GroupB");
      else Say(text);
      if (branching) ends[group] = busy, branchEnd = std::max(branchEnd, busy);
    }
    EndBranches();
    now = std::max(now, busy);
    EndSkip();
    if (slots) Add("GameControl", "FinishQuest", {}, .2f);  // what comes before a quest finishes nothing
    now += .4f;
    for (auto& clip : clips) clip.to = std::min(clip.to, now);
    for (auto& [track, on] : running)
      for (auto clip : on) clips[clip].to = now;
    MakeTracks();
  }

  // ---- the timeline ----

  // Clips and tracks are found by name; what no feature of the game knows yet is left out.
  std::shared_ptr<TimelineClip> Make(const Written& written) {
    auto* type = FindType<TimelineClip>(written.kind + "Behaviour");
    if (!type || !type->make) return nullptr;
    std::shared_ptr<TimelineClip> clip(static_cast<TimelineClip*>(MakeAs(*type, typeid(TimelineClip))));
    clip->Start = written.from, clip->Duration = std::max(0.f, written.to - written.from);
    for (auto& [name, value] : written.values) {
      auto* field = type->FindField(name);
      if (!field || value.empty()) continue;
      try {
        Parse(*field->type, field->In(dynamic_cast<void*>(clip.get())), value);
      } catch (const std::exception& error) {
        lineOfFile = written.line;
        Error(error.what());
      }
    }
    return clip;
  }
  void MakeTracks() {
    std::map<std::pair<std::string, std::string>, std::shared_ptr<TimelineTrack>> tracks;
    std::ranges::stable_sort(clips, {}, &Written::from);
    for (auto& written : clips) {
      auto clip = written.to < 0 ? nullptr : Make(written);
      if (!clip) continue;
      auto& track = tracks[{written.group, written.track}];
      if (!track) {
        auto blank = written.track.find(' ');
        auto* type = FindType<TimelineTrack>(written.track.substr(0, blank) + "Track");
        track = type && type->make
                    ? std::shared_ptr<TimelineTrack>(static_cast<TimelineTrack*>(MakeAs(*type, typeid(TimelineTrack))))
                    : std::make_shared<TimelineTrack>();
        if (blank != written.track.npos) track->Name = written.track.substr(blank + 1);
        track->Group = written.group, track->Muted = written.group != "Base";
      }
      track->Clips.push_back(clip);
    }
    for (auto& [name, track] : tracks)  // what somebody does fades into the next thing
      if (name.second.starts_with("HeroControl ")) {
        for (std::size_t i = 2; i < track->Clips.size(); ++i) {  // never three at once
          auto &last = *track->Clips[i - 2], &next = *track->Clips[i];
          last.Duration = std::clamp(next.Start - last.Start, 0.f, last.Duration);
        }
        for (std::size_t i = 1; i < track->Clips.size(); ++i) {
          auto &last = *track->Clips[i - 1], &next = *track->Clips[i];
          if (last.End() > next.Start) last.FadeOut = next.FadeIn = last.End() - next.Start;
        }
      }
    // The common tracks come first: a choice decides before the roads behind it begin.
    for (auto& [name, track] : tracks) result.Tracks.push_back(track);
  }
};

}  // namespace

Node* FindPlace(Node& room, const std::string& name) {
  auto slash = name.find('/');
  auto whole = name.substr(0, slash), inRoom = (room.Name == "NumberSeven" ? "Seven" : room.Name) + whole;
  Node *spots = FindBelow(room, "Spots"), *found = nullptr;
  for (Node* top : {spots, &room})
    for (auto* wanted : {&whole, &inRoom})
      if (top && !found) found = FindBelow(*top, *wanted);
  if (!found || slash == name.npos) return found;
  Node* spot = nullptr;  // first of the thing that stands there now
  found->EachBelow([&](Node& node) { spot = !spot && node.Name == name.substr(slash + 1) ? &node : spot; });
  return spot ? spot : FindBelow(*found, name.substr(slash + 1));
}

Staging Stage(const Play& play, Node* room) {
  Reader reader{.play = play, .room = room};
  reader.Read();
  return std::move(reader.result);
}

static const bool loads = AddLoader<Play>({"play"}, [](const ContentFile& file) {
  auto play = std::make_shared<Play>();
  play->Name = file.Name(), play->File = file.path;
  std::istringstream in(file.Read());
  for (std::string line; std::getline(in, line);) {
    while (!line.empty() && std::isspace(static_cast<unsigned char>(line.back()))) line.pop_back();
    play->Lines.push_back(line);
  }
  if (play->Lines.empty()) throw std::runtime_error(file.path + " is empty");
  play->Location = play->Lines[0].substr(0, play->Lines[0].find(','));
  return play;
});

}  // namespace story
