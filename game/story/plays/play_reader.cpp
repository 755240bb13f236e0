/*
 * Reads a play from top to bottom and turns it into clips, which become tracks at the end together
 * with the lines to be read, the people to be seen and the mistakes. Time is kept by now, where
 * the next clip begins, and busy, when all so far is over. What somebody does stays open in
 * running until something else replaces it. A choice splits time into two groups that start at the
 * same moment and are brought back together at the later end. Mistakes are gathered without
 * stopping, so one reading can report many.
 */
#include "game/story/plays/play_reader.h"

#include <sstream>

#include "engine/core/convert.h"
#include "engine/core/text.h"
#include "game/story/plays/places.h"

namespace story {
namespace {

constexpr float Fade = .15f, LineTime = .5f;
constexpr std::size_t LongestLine = 90;

const std::set<std::string, std::less<>> Moods{"Smile", "Shrug", "Heart", "Laugh", "Wide", "Tear", "Bulb", "Brow"};
const std::map<std::string, std::string, std::less<>> Gestures{
    {"Laugh", "Laugh"}, {"Shrug", "Shrug"}, {"Wide", "Startled"}};  // others tell with one hand
const std::map<std::string, std::string, std::less<>> Hours{{"morning", "8"},    {"noon", "12"},  {"day", "14"},
                                                            {"afternoon", "16"}, {"dusk", "19"},  {"night", "23"},
                                                            {"evening", "20"},   {"rain", "Rain"}};

// Tells Facing how to turn somebody: by "Tell" at the start of the clip, or by one of the clips in
// Gestures. Anything else but "Idle" counts as something he does at his place.
Cast::Doing DoingOf(const std::string& clip) {
  if (clip == "Idle") return Cast::Doing::Nothing;
  bool tells = clip.starts_with("Tell") || std::ranges::count(Gestures, clip, [](auto& one) { return one.second; });
  return tells ? Cast::Doing::Telling : Cast::Doing::Something;
}

}  // namespace

PlayReader::PlayReader(const Play& play, Node* room) : play(play), mistakes{play.File}, cast(play, room, mistakes) {}

Staging PlayReader::Read() {
  for (auto& text : play.Lines) {
    // Every line is counted, also the blank ones and remarks, so that a mistake names the line as
    // the writer sees it.
    if (++mistakes.line == 1) {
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
    if (branching) {
      // Noted after each line, because EndBranches has to know which branch is the shorter one.
      ends[group] = busy;
      branchEnd = std::max(branchEnd, busy);
    }
  }
  EndBranches();
  now = std::max(now, busy);
  EndSkip();
  if (slots) Add("GameControl", "FinishQuest", rewards, .2f);  // what comes before a quest finishes nothing
  Signal("SyncCamera", {});
  now += .4f;
  // Clips open until Forever are cut at the end of the play. Those still running are stretched to
  // it afterwards, since an idle clip is added with no length at all.
  for (auto& clip : clips) clip.to = std::min(clip.to, now);
  for (auto& [track, on] : running)
    for (auto clip : on) clips[clip].to = now;
  result.Tracks = MakeTracks(std::move(clips), mistakes);
  // Taken last, because MakeTracks is given the mistakes, too.
  result.Errors = std::move(mistakes.all);
  return std::move(result);
}

// "Home, noon. Mira sits Sofa. Emil off."
void PlayReader::Begin(const std::string& text) {
  // In "Home, noon. Mira sits Sofa." the comma is at 4 and the dot at 10, so the hour is the 4
  // letters from 6, "noon", which sets Hour to 12.
  auto comma = text.find(", "), dot = text.find('.');
  if (comma == text.npos || dot == text.npos || comma > dot)
    return Error("the first line says place, hour and who is there");
  auto hour = text.substr(comma + 2, dot - comma - 2);
  if (!Hours.contains(hour)) return Error("there is no hour " + hour);
  now = 0;
  Signal("SetVariable", {{"Id", "Hour"}, {"Value", Hours.find(hour)->second}});
  Look("all");
  now = .2f;
  std::istringstream people(text.substr(dot + 1));
  for (std::string part; std::getline(people, part, '.');)
    if (part.size() > 2) Direct(part);
}

// ---- clips ----

std::size_t PlayReader::Add(std::string track, std::string kind, Values values, float length) {
  // Others keep the index of a clip, in running and in shots, so clips may be added at the end but
  // never taken out of the middle.
  clips.push_back({group, std::move(track), std::move(kind), std::move(values), now, now + length, mistakes.line});
  return clips.size() - 1;
}
float PlayReader::Signal(std::string kind, Values values) {
  Add("Signals", std::move(kind), std::move(values), .1f);
  return 0;
}
void PlayReader::End(const std::string& track, float at) {
  for (auto clip : running[track]) clips[clip].to = std::max(clips[clip].from, at);
  running[track].clear();
}
// What somebody does goes on until the next thing fades in.
void PlayReader::Act(const std::string& who, std::string kind, Values values, float length) {
  auto track = "HeroControl " + who;
  result.People.insert(who);
  std::string clip;
  for (auto& [name, value] : values)
    if (name == "ClipName") clip = value;
  // This also enters somebody who isn't in the scene yet, and Facing and CanStand, which look him
  // up with at(), rely on finding him.
  values.emplace_back("Position", ToText(cast.where[who]));
  values.emplace_back("Yaw", ToText(cast.Facing(who, DoingOf(clip))));
  until[who] = now + length;
  if (!cast.CanStand(who)) Error(who + " can't stand at " + cast.places[who]);
  // What would begin at the same moment never does.
  std::erase_if(running[track], [&](auto clip) {
    // An idle clip is laid out ahead, for the end of a walk. If something else begins by then, it
    // is struck out with an end of -1 and stays in the list, so that no index shifts.
    if (clips[clip].from < now) return false;
    clips[clip].to = -1;
    return true;
  });
  // The old clip runs on for .15 into the new one, so that one can fade into the other.
  End(track, now + Fade);
  running[track] = {Add(track, std::move(kind), std::move(values), length)};
}
void PlayReader::Idle(const std::string& who, float from) {
  // Act works at now, so now is lent to it for the later moment. With length 0 he counts as free
  // again from that moment on.
  float back = std::exchange(now, from);
  Act(who, "ActionHeroWeak", {{"Point", cast.places[who]}, {"ClipName", posture[who].empty() ? "Idle" : posture[who]}},
      0);
  now = back;
}

// Who sits does it sitting, and who lies stays as he is.
void PlayReader::Gesture(const std::string& who, const std::string& clip, float length) {
  Values values{{"Point", cast.places[who]}, {"ClipName", clip}};
  if (posture[who] == "Sit") values = {{"Point", cast.places[who]}, {"ClipName", "Sit"}, {"Over", clip}};
  if (posture[who] != "Lie") Act(who, "ActionHeroWeak", std::move(values), length);
}

// ---- the picture ----

constexpr float Hanging = 2.3f;
// On a wall, or from the ceiling.
static bool Hangs(Vec3 at) {
  constexpr float Wall = 2.1f, Ceiling = 3;
  return (at.z > Wall && at.z < 3) || at.y > Ceiling;
}

void PlayReader::Look(const std::string& at, float floor) {
  if (!branching) shots.clear();
  // The box starts inside out, so the first thing included sets both of its corners.
  auto& shot = shots[group] = {Add("GameControl Cameras", "Camera", {{"Place", at}, {"Floor", ToText(floor)}}, 1),
                               Vec3{1, 1, 1} * 1e6f, Vec3{1, 1, 1} * -1e6f};
  linesInShot = 0;
  if (at == "all" || at == "people" || !cast.room) return;
  if (cast.where.contains(at)) {
    // Goes behind Place and Floor, because Shows reads the place from the very first value.
    clips[shot.clip].values.insert(clips[shot.clip].values.begin() + 2, {"IsFace", "true"});
    return Include(shot, cast.where[at]);
  }
  Node* place = cast.FindPlace(at);
  if (!place) return Error("there is no place " + at + " in " + play.Location);
  Vec3 seen = cast.room->ToLocal(place->Position());
  if (Hangs(seen)) seen.y = std::max(seen.y, Hanging);
  Include(shot, seen);
}
bool PlayReader::Shows(const std::string& what) {
  // A branch that hasn't moved the camera still has the picture from before the choice.
  auto shot = shots.contains(group) ? shots.find(group) : shots.find("Base");
  return shot != shots.end() && clips[shot->second.clip].values[0].second == what;
}
// Whoever speaks is to be seen until the camera moves on.
void PlayReader::Include(Vec3 at) {
  for (auto& [of, shot] : shots)
    if (!branching || of == group || (of == "Base" && !shots.contains(group))) Include(shot, at);
}
void PlayReader::Include(Shot& shot, Vec3 at) {
  constexpr float Back = 2.2f;
  if (!Cast::IsThere(at)) return;
  Vec3 eye = cast.Eye();
  if (at.z > Back) {  // through a window
    // Moves a far point along the line of sight to the back wall. With the eye at x 0 and z -10, a
    // point at x 6 and z 14.4 is seen at x 3. It needs the old depth, so at.z changes last.
    at.x = eye.x + (at.x - eye.x) * (Back - eye.z) / (at.z - eye.z);
    at.z = Back;
  }
  auto &low = shot.low, &high = shot.high;
  low = {std::min(low.x, at.x), std::min(low.y, at.y), std::min(low.z, at.z)};
  high = {std::max(high.x, at.x), std::max(high.y, at.y), std::max(high.z, at.z)};
  auto& values = clips[shot.clip].values;
  std::erase_if(values, [](auto& value) { return value.first == "From" || value.first == "To"; });
  values.insert(values.end(), {{"From", ToText(low)}, {"To", ToText(high)}});
}

// ---- words ----

std::string PlayReader::Key(const std::string& text, const std::string& who, const std::string& place) {
  // Each call also adds a line to the result, so a text should pass through here just once.
  auto key = play.Name + "." + place;
  if (CodePoints(text) > LongestLine) Error(std::to_string(CodePoints(text)) + " letters: " + text);
  result.Lines.push_back({key, who, text});
  return key;
}
void PlayReader::Say(const std::string& text) {
  auto colon = text.find(": ");
  if (colon == text.npos) return Error("what does this mean? " + text);
  std::string who = text.substr(0, colon), said = text.substr(colon + 2), mood;
  // "(Smile) Hello." has its ")" at 6, which gives the mood "Smile" and leaves "Hello." to be
  // said.
  if (auto end = said.find(") "); said.starts_with('(') && end != said.npos) {
    mood = said.substr(1, end - 1);
    said = said.substr(end + 2);
    if (!Moods.contains(mood)) Error("there is no mood " + mood);
  }
  constexpr std::string_view Aside = " (aside)";
  bool isAside = who.ends_with(Aside);
  if (isAside) who.resize(who.size() - Aside.size());
  auto second = who.find(" and ");  // "Odile and Emil": one bubble for both
  std::string first = who.substr(0, second), other = second == who.npos ? "" : who.substr(second + 5);
  for (auto& one : {first, other})
    if (!one.empty() && !cast.where.contains(one)) Error(one + " speaks, but isn't in the scene");
  // If a walk of 3 seconds has just begun, the line lasts 3 seconds; with nothing going on it
  // lasts .5.
  float length = std::max(LineTime, busy - now);  // the player pauses at its end, when nobody walks any more
  // Both branches count on from the same number, so the letter of the group keeps their keys
  // apart, as 7A and 7B.
  auto key = Key(said, who, std::to_string(++line) + (branching ? group.substr(5) : ""));
  // One has seen the room. Now one wants to see faces.
  if (++linesInShot == 2 && Shows("all") && !branching) Look("people");
  // One tells with a hand, too, unless it is busy.
  for (auto& one : {first, other}) {
    if (!cast.where.contains(one)) continue;
    Include(cast.where[one]);
    // Whoever still walks or does something isn't interrupted by a gesture.
    if (!Cast::IsThere(cast.where[one]) || until[one] > now + .01f) continue;
    auto gesture = Gestures.find(mood);
    auto clip = gesture != Gestures.end() ? gesture->second : line % 2 ? "Tell" : "TellLeft";
    Gesture(one, clip, 0);
    Idle(one, now + length);
  }
  // Added after the gestures, because Ask looks for its question in the last clip.
  Add("Dialog " + first, "Dialog",
      {{"Key", key}, {"Message", said}, {"Speaker", first}, {"Other", other}, {"Mood", mood}}, length);
  if (isAside) clips.back().values.emplace_back("HideBubble", "true");
  now = busy = now + length;
}

// ---- what the player does ----

// ? A "Rooms." | B "Soup."          ? ChoiceSign A Rooms | B Soup
void PlayReader::Ask(const std::string& text) {
  now = busy;
  if (branching) Error("a choice within a branch");
  auto bar = text.find(" | B "), a = text.find("A ");
  if (a == text.npos || bar == text.npos) return Error("a choice needs A and B");
  std::string first = text.substr(a + 2, bar - a - 2), second = text.substr(bar + 5);
  if (text.starts_with("? A \"")) {
    auto quoted = [&](const std::string& from) {
      auto end = from.rfind('"');
      if (end != 0 && end + 1 == from.size()) return from.substr(1, end - 1);
      Error("an answer stands between quotes");
      return from;
    };
    // The question is the line before it: it stays while one thinks.
    Values values;
    std::string speaker;
    if (!clips.empty() && clips.back().kind == "Dialog") {
      values = clips.back().values;
      speaker = clips.back().track;
      std::erase_if(values, [](auto& value) { return value.first == "HideBubble"; });  // a question has none
      // The choice takes the place of its question and begins when that did. The clip can be
      // removed because it is the last one, and neither running nor shots points to a dialog.
      now = busy = clips.back().from;
      clips.pop_back();
    } else {
      Error("the line before a choice is its question");
    }
    EndSkip();
    // The first choice has no number: its keys end in AnswerA and AnswerB, those of the second in
    // Answer2A and Answer2B.
    auto number = ++choices > 1 ? std::to_string(choices) : "";
    values.insert(values.end(), {{"KeyA", Key(quoted(first), "", "Answer" + number + "A")},
                                 {"AnswerA", quoted(first)},
                                 {"KeyB", Key(quoted(second), "", "Answer" + number + "B")},
                                 {"AnswerB", quoted(second)}});
    Add(speaker, "Choice", values, .5f);
    skipFrom = clips.back().to;
  } else {
    // Only the second recalled choice in a stretch divides it. With skipFrom at 4 and choices at 6
    // and 15, one skip goes from 4 to 15 and the next begins at 15.
    if (std::exchange(recalled, now) >= skipFrom) {  // a skip takes one road at a time
      EndSkip();
      skipFrom = now;
    }
    // In "? ChoiceSign A Rooms | B Soup" the "A " is at 13, so the variable is the 10 letters from
    // 2, "ChoiceSign".
    Signal("RecalledChoice", {{"Variable", text.substr(2, a - 3)}, {"ValueB", second}});
  }
  now = busy = clips.back().to;
  answered = true;
}

void PlayReader::Choose(const std::string& slot) {
  now = busy;
  EndSkip();
  if (cast.room && !cast.FindPlace(slot)) Error("there is no slot " + slot + " in " + play.Location);
  constexpr float AboveTheChoice = .36f, BelowThePurse = .1f;
  Node* thing = cast.room ? FindBelow(*cast.room, slot) : nullptr;  // not where people stand before it
  Vec3 at = thing ? cast.room->ToLocal(thing->Position()) : Vec3();
  Look(slot, Hangs(at) ? BelowThePurse : AboveTheChoice);
  if (Hangs(at)) Include({at.x, std::max(at.y, Hanging), at.z});
  for (auto& [who, place] : cast.places)
    if (place.starts_with(slot + "/Seat")) Error(who + " sits on what is being chosen");
  if (++slots > 1) Error("more than one slot");
  Add("GameControl", "ChangeSlot", {{"SlotId", slot}}, 1);
  now = busy = skipFrom = now + 1 + Beat;  // a moment of silence: colour is the event
}

// ---- branches ----

void PlayReader::EndSkip() {  // nothing is skipped across what the player does
  // A stretch of a second or less gets no skip. skipFrom isn't moved here; whoever calls this in
  // the middle of a play sets it to where the next stretch begins.
  if (now - skipFrom > 1) clips.push_back({"Base", "CutsceneSkip", "CutsceneSkip", {}, skipFrom, now, mistakes.line});
}
// What went on before goes on in both branches, each of which may end it.
void PlayReader::BeginBranch(const std::string& which) {
  if (!answered) return Error("no choice comes before this branch");
  if (!branching) {
    branching = true;
    branchStart = branchEnd = busy;
    branchLine = lastLine = line;
    ends.clear();
    after.clear();
    // Kept as it was before the choice, since running is emptied for each branch and filled with
    // copies out of this.
    before = running;
    for (auto& [track, on] : before)
      for (auto clip : on) clips[clip].to = std::max(clips[clip].from, branchStart);
  } else {
    Keep();
  }
  group = which;
  now = busy = branchStart;
  line = branchLine;
  running.clear();
  // A branch in which nothing happens needs an end, too.
  ends[group] = branchStart;
  for (auto& [track, on] : before)
    for (auto clip : on) {
      if (clips[clip].group != "Base" && clips[clip].group != group) continue;  // of an earlier answer
      // A copy and not a reference, because push_back may move all the clips.
      auto copy = clips[clip];
      copy.group = group;
      copy.from = branchStart;
      copy.to = Forever;
      clips.push_back(copy);
      running[track].push_back(clips.size() - 1);
    }
}
void PlayReader::Keep() {
  for (auto& [track, on] : running) after[track].insert(after[track].end(), on.begin(), on.end());
  lastLine = std::max(lastLine, line);
}
void PlayReader::EndBranches() {
  if (!branching) return;
  // An answer without lines of its own still gets its branch, so that what went on before goes on
  // there as well.
  for (auto* other : {"GroupA", "GroupB"})
    if (!ends.contains(other)) BeginBranch(other);
  Keep();
  // If A ends at 12 and B at 15, A jumps from 12 to 15, and both go on together from there.
  for (auto& [of, end] : ends)
    if (end < branchEnd) clips.push_back({of, "ForwardSkip", "ForwardSkip", {}, end, branchEnd, mistakes.line});
  // Holds what both branches left open, so the next thing somebody does ends it in either.
  running = after;
  now = busy = branchEnd;
  line = lastLine;
  group = "Base";
  branching = false;
}

}  // namespace story
