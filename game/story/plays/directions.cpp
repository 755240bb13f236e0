/*
 * Carries out the stage directions of a play by adding clips to its timeline. A line is cut into
 * parts that begin together, and each part is offered first to the room, then to the game, and
 * last to a person; the first that knows its opening word answers with the seconds it takes. Clips
 * start at now, while busy says when everything so far is over, so a handler that needs another
 * moment has to move now itself. People's positions, places and postures change along the way, and
 * later parts build on them.
 */
#include <cctype>
#include <sstream>

#include "engine/assets/asset.h"
#include "engine/core/convert.h"
#include "game/foundation/container.h"
#include "game/story/plays/play_reader.h"
#include "game/story/scenes/clips.h"
#include "game/story/scenes/navigation_path.h"
#include "game/world/rooms/decors.h"

// Lines that begin with ">".
namespace story {
namespace {

constexpr float WalkSpeed = 1.5f, FastSpeed = 2.6f;

using Names = std::map<std::string, std::string, std::less<>>;

// What the player must not miss.
const Names Asked{{"letter", "ShowLetterWindow"},
                  {"window", "ShowWindow"},
                  {"ask", "InputVariable"},
                  {"tutorial", "CheckTutorial"},
                  {"preview", "PreviewItem"}};

const Names Clothes{{"wears", "SetHeroSkin"}, {"tries", "SetHeroTemporarySkin"}, {"keeps", "SetHeroEquippedSkin"}};

}  // namespace

void PlayReader::DirectAll(const std::string& text) {
  now = busy;
  float longest = 0;
  // Starts after the ">" and goes on behind each " + ". In "> Mira goes Door + Emil goes Sofa"
  // both walk from the same now, and the longer walk decides busy.
  for (std::size_t from = 1; from < text.size();) {
    auto to = std::min(text.find(" + ", from), text.size());
    longest = std::max(longest, Direct(text.substr(from, to - from)));
    from = to + 3;
  }
  // Who speaks next may begin while the others still walk: his clip lasts as long as they do.
  busy = std::max(busy, now + longest);
  // A silence has to be waited out. After other directions now stays where it is, and the next
  // line may be spoken over them.
  if (text.starts_with("> beat")) now = busy;
}

float PlayReader::Direct(const std::string& text) {
  Direction direction{.text = text};
  // Words that are missing stay empty. What follows the fourth word is seen only by those who read
  // the whole text, as PlayClip does.
  std::istringstream(text) >> direction.who >> direction.verb >> direction.what >> direction.how;
  if (auto seconds = DirectRoom(direction)) return *seconds;
  if (auto seconds = DirectGame(direction)) return *seconds;
  return DirectPerson(direction);
}

// ---- the room ----

std::optional<float> PlayReader::DirectRoom(const Direction& direction) {
  auto& [text, who, verb, what, how] = direction;
  if (who == "beat") return std::stof(verb) * Beat;
  if (who == "sound") {
    Add("GameControl Sounds", "Sound", {{"Sound", verb}}, 1);
    return 0;
  }
  if (who == "camera") {
    Look(verb);
    return 0;
  }
  if (who == "Tram") {
    constexpr float Seconds = 2.5f;
    Add("Tram", "Tram", {{"Arrives", ToText(verb == "Arrives")}}, Seconds);
    return Seconds;
  }
  if (who == "hide" && cast.where.contains(verb)) {
    // Act writes down where he is, so it has to come before he is sent Away.
    Act(verb, "HideHero", {}, 0);
    cast.where[verb] = Cast::Away;
    return 0;
  }
  if (bool isShown = who == "show"; isShown || who == "hide") {
    auto* decors = Find<world::DecorsDef>();
    if (decors && decors->GetDecor(verb))  // for good
      return Signal("ChangeState", {{"DynamicObjectId", verb}, {"Activate", ToText(isShown)}});
    if (cast.room && !cast.FindPlace(verb)) Error("there is no " + verb + " in " + play.Location);
    return Signal("ShowThing", {{"Id", verb}, {"Activate", ToText(isShown)}});
  }
  if (who == "hour") {
    if (what != "to") Error("an hour goes from one to another: hour 4 to 7");
    constexpr float Seconds = 3;
    Add("GameControl Hour", "WeatherControl", {{"From", verb}, {"To", how}, {"FadeIn", ToText(Seconds)}}, Seconds);
    // Add stamps a clip with now, so now is moved on for one signal and then back. An hour that
    // begins to change at 5 sets its variable at 8, and what else stands in the line still begins
    // at 5.
    now += Seconds;
    Signal("SetVariable", {{"Id", "Hour"}, {"Value", how}});  // also for those who skip
    now -= Seconds;
    return Seconds;
  }
  if (who == "fade") {
    Add("GameControl Fade", "ShowScreen", {{"Template", "UI/QuestScreen/Dark"}, {"FadeIn", ".35"}, {"FadeOut", ".35"}},
        1);
    return .5f;  // what comes next happens in the dark
  }
  if (who == "play") return PlayClip(text);
  return std::nullopt;
}

// Any other clip, by its name: "play HoleEffect 1.5 Y=-.2 FadeOut=1", and "On=Mira" for what it moves. A value with
// blanks stands in quotes: Gradient="0 #F80".
float PlayReader::PlayClip(const std::string& text) {
  std::istringstream in(text);
  // The first word read is "play" itself; the second one replaces it.
  std::string kind, field, on;
  float seconds = 1;
  in >> kind >> kind >> seconds;
  auto* type = FindType<TimelineClip>(kind + "Behaviour");
  if (!type) {
    Error("there is no clip " + kind);
    return 0;
  }
  Values values;
  while (in >> field) {
    auto is = field.find('=');
    if (is == field.npos) {
      Error("a value needs a name: " + field);
      return 0;
    }
    // Reading by words cuts a quoted value at its first blank. Gradient="0 #F80" arrives as
    // Gradient="0, the rest is fetched up to the closing quote, and both quotes are dropped, which
    // leaves Gradient=0 #F80. A field that ends right after its opening quote isn't closed yet,
    // either.
    if (field.find('"') == is + 1) {
      std::string rest;
      if (!field.ends_with('"') || field.size() == is + 2) {
        std::getline(in, rest, '"');
        rest += '"';
      }
      field = field.substr(0, is + 1) + (field + rest).substr(is + 2);
      field.pop_back();
    }
    auto name = field.substr(0, is), value = field.substr(is + 1);
    if (name == "On") on = value;
    else if (type->FindField(name)) values.emplace_back(name, value);
    else Error(kind + " has no " + name);
  }
  bool isSignal = FindType<SignalBehaviour>(kind + "Behaviour");
  // A clip without a track type of its own goes to Extra. With On=Mira the name follows the track,
  // as in "Extra Mira"; signals share one track whatever On says.
  auto track = FindType<TimelineTrack>(kind + "Track") ? kind : std::string("Extra");
  if (!on.empty()) track += " " + on;
  Add(isSignal ? "Signals" : track, kind, std::move(values), seconds);
  return seconds;
}

// ---- the game ----

std::optional<float> PlayReader::DirectGame(const Direction& direction) {
  auto& [text, who, verb, what, how] = direction;
  if (who == "install") {
    if (cast.room && !cast.FindPlace(verb)) Error("there is no slot " + verb + " in " + play.Location);
    Add("Signals", "SetSlotItem", {{"SlotId", verb}, {"ItemId", what}}, 1);
    return 0;
  }
  if (who == "pet") return Signal("SetMinion", {{"MinionId", verb}});
  if (who == "set") return Signal("SetVariable", {{"Id", verb}, {"Value", what}});
  if (who == "rewards") {
    // Only kept here. Read hands them to FinishQuest at the end, and only if a slot was chosen.
    rewards = {{"RewardWindow", verb}, {"Text", what}, {"Image", how}};
    return 0;
  }
  if (who == "quest") return Signal("QuestNotification", {});  // it waits from now on
  if (auto asked = Asked.find(who); asked != Asked.end()) {
    // What came before is closed as one stretch to skip, and the next stretch begins after the
    // window. So a skip stops at it and can't jump over it.
    EndSkip();
    Add("GameControl", asked->second, {{"Id", verb}, {"Variable", what}}, .5f);
    now = busy = skipFrom = now + .5f;  // nobody speaks over it
    return 0;
  }
  if (who == "skins") {  // at a slot, out of a set
    now = busy;
    EndSkip();
    Add("GameControl", "PreviewSkins", {{"SlotId", verb}, {"PreviewId", what}}, 1);
    now = busy = skipFrom = now + 1 + Beat;
    return 0;
  }
  return std::nullopt;
}

// ---- people ----

float PlayReader::DirectPerson(const Direction& direction) {
  auto& [text, who, verb, what, how] = direction;
  auto& at = cast.where;
  if (verb == "off") {
    at[who] = Cast::Away;
    return 0;
  }
  if (verb == "at" || verb == "sits" || verb == "lies") {
    bool stands = verb == "at";
    // Idle reads posture, place and position, so all three are set before it is called. Pets keep
    // "Idle" even on a seat.
    posture[who] = stands || Cast::IsPet(who) ? "Idle" : verb == "sits" ? "Sit" : "Lie";
    cast.places[who] = stands ? what : cast.SeatOf(what, verb == "lies");
    at[who] = stands ? cast.Beside(who, what) : cast.PlaceOf(cast.places[who]);
    Idle(who, now);
    return stands ? 0 : .6f;
  }
  if (!at.contains(who)) Error(who + " isn't in the scene yet");
  if (verb == "holds") {
    auto track = "HeroSocketControl " + who;
    // Open at its end until he drops it or the play is over. Several things can be held at once,
    // and "drops" ends them all.
    running[track].push_back(Add(track, "HeroSocket", {{"Item", what}}, Forever));
    return 0;
  }
  if (verb == "drops") {
    End("HeroSocketControl " + who, now);
    return 0;
  }
  if (auto dress = Clothes.find(verb); dress != Clothes.end())
    return Signal(dress->second, {{"Who", who}, {"SkinId", what}});
  if (verb == "changes") return Signal("RestoreHeroEquippedSkin", {{"Who", who}});
  if (verb == "goes") {
    auto there = cast.Beside(who, what);
    float speed = (how == "fast" ? FastSpeed : WalkSpeed) * (Cast::IsSmall(who) ? .7f : 1);
    Node* place = cast.FindPlace(what);
    auto* marked = place ? place->Get<NavigationPath>() : nullptr;
    // A path marked on the place is taken at its own length; otherwise the way over the floor is
    // measured from where he was, so at[who] may change only afterwards.
    float way = marked ? marked->GetLength() : cast.WayLength(at[who], there);
    // 3 units take 2 seconds at a walk, about 1.2 when fast, and about 2.9 for somebody small.
    float length = std::max(.3f, way / speed);
    // Away lies 99 below the floor, which would be over a minute's walk. Such a way is cut to one
    // second, but a marked path keeps its length.
    if (length > 8 && !marked) length = 1;  // he comes from outside
    at[who] = there;
    cast.places[who] = what;
    posture[who] = "Idle";
    // Position and place are already the new ones, so the clip is given the spot where he arrives,
    // and he is idle there once the walk is over.
    Act(who, "MoveHeroWeak", {{"Point", what}, {"ClipName", "Hop"}}, length);
    Idle(who, now + length);
    return length;
  }
  // Clips begin with a capital, so a small letter here is a verb that nobody above knew.
  if (verb.empty() || !std::isupper(static_cast<unsigned char>(verb[0]))) {
    Error("what does this mean? " + text);
    return 0;
  }
  auto clip = LoadNow<Clip>("Clips/" + verb);  // Press, Point, Look …
  if (!clip) {
    Error(who + " can't " + verb);
    return 0;
  }
  // A looping clip has no end of its own and gets 1.6 seconds; a short one is stretched to at
  // least half a second.
  float length = clip->Loop ? 1.6f : std::max(.5f, clip->Seconds());
  Gesture(who, verb, length);
  Idle(who, now + length);
  return length;
}

}  // namespace story
