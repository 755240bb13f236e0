/*
 * Turns the text of a play into the tracks of a timeline, together with the list of spoken lines,
 * the people who act and the errors found. The loader at the end cuts a play into lines, and Stage
 * gives them to a Reader, which goes through them once from top to bottom. Each line moves a clock
 * and writes down clips as plain text; places, postures and the camera's shots are remembered,
 * because later lines depend on them. Only when all lines are read are clips sorted, made into
 * objects and put on tracks. Positions are kept in the space of the room, and its floor, camera
 * and furniture must be known before the first person is placed.
 */
#include "game/story/scenes/play.h"

#include <cctype>
#include <set>
#include <sstream>

#include "engine/assets/asset.h"
#include "engine/core/convert.h"
#include "engine/core/text.h"
#include "engine/render/renderer.h"
#include "engine/space/camera_rig.h"
#include "engine/walking/walk_mesh.h"
#include "game/foundation/container.h"
#include "game/story/scenes/clips.h"
#include "game/world/rooms/decors.h"

namespace story {
namespace {

// Times are in seconds: Fade is how long the clip before goes on into the next one, and LineTime
// is the least that a spoken line lasts.
constexpr float Beat = .8f, Fade = .15f, LineTime = .5f, WalkSpeed = 1.5f, FastSpeed = 2.6f;
// An end for clips that nobody has ended yet. End cuts them when something follows, and Read cuts
// the rest to the length of the play.
constexpr float Forever = 1e6f;
constexpr std::size_t LongestLine = 90;

// A mood that has no gesture of its own, such as Smile, is still passed on to the dialog, while
// the hands just tell.
const std::set<std::string, std::less<>> Moods{"Smile", "Shrug", "Heart", "Laugh", "Wide", "Tear", "Bulb", "Brow"};
const std::map<std::string, std::string, std::less<>> Gestures{
    {"Laugh", "Laugh"}, {"Shrug", "Shrug"}, {"Wide", "Startled"}};  // others tell with one hand
// They count as small when the view is worked out, and keep the posture Idle even when they are
// told to sit or lie.
const std::set<std::string, std::less<>> Pets{"Tuesday", "Gustav", "Express"};
const std::map<std::string, std::string, std::less<>> Hours{{"morning", "8"},    {"noon", "12"},  {"day", "14"},
                                                            {"afternoon", "16"}, {"dusk", "19"},  {"night", "23"},
                                                            {"evening", "20"},   {"rain", "Rain"}};

// What the player must not miss.
const std::map<std::string, std::string, std::less<>> Asked{{"letter", "ShowLetterWindow"},
                                                            {"window", "ShowWindow"},
                                                            {"ask", "InputVariable"},
                                                            {"tutorial", "CheckTutorial"},
                                                            {"preview", "PreviewItem"}};

const std::map<std::string, std::string, std::less<>> Clothes{
    {"wears", "SetHeroSkin"}, {"tries", "SetHeroTemporarySkin"}, {"keeps", "SetHeroEquippedSkin"}};

// Depth first and with the top itself, so of two nodes with one name the first in the order of the
// children is found.
Node* FindBelow(Node& top, std::string_view name) {
  if (top.Name == name) return &top;
  for (auto& child : top.Children())
    if (auto* found = FindBelow(*child, name)) return found;
  return nullptr;
}

using Values = std::vector<std::pair<std::string, std::string>>;

// A clip before it is made. Others remember it by its index in the list, so until the tracks are
// made none may be taken out of the middle. One that is not wanted gets a negative end instead.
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
  std::map<std::string, float> until{};  // when somebody has done what he does
  // Stands before the room at a negative z, so a smaller z is nearer to the audience. The room's
  // own camera replaces this value if there is one.
  Vec3 eye{0, 2, -10};                   // of the audience
  bool hasFloor = false;
  // Looked up before anybody is placed, so that people who come on long before the choice already
  // keep out of its way.
  std::optional<Vec3> chosen{};  // the thing that the player is going to choose
  struct Shot {
    std::size_t clip;
    Vec3 low, high;  // what it has to show
  };
  // A branch without a shot of its own goes on using that of Base.
  std::map<std::string, Shot> shots{};  // of the camera, in each group
  std::vector<Bounds> furniture{};      // behind which one can't be seen
  int linesInShot = 0;
  // By index into the clips: what is open now, what was open when the first branch began, and what
  // the branches together leave open.
  Running running{}, before{}, after{};
  std::string group = "Base";
  // The next clip starts at now, while busy is when all that was directed so far is done. They
  // differ while people still walk, and a line may then be spoken over them. What can be skipped
  // in one go begins at skipFrom.
  float now = .2f, busy = .2f, skipFrom = 0, recalled = -1, branchStart = 0, branchEnd = 0;
  int lineOfFile = 0, line = 0, branchLine = 0, lastLine = 0, slots = 0, choices = 0;
  bool answered = false, branching = false;
  std::map<std::string, float> ends{};  // of the branches
  Values rewards{};                     // how the player gets them at the end

  void Error(const std::string& what) {
    result.Errors.push_back(play.File + ":" + std::to_string(lineOfFile) + ": " + what);
  }

  // ---- places ----

  Node* FindPlace(const std::string& what) const { return room ? story::FindPlace(*room, what) : nullptr; }
  // The name of a person wins over that of a place, so one can go to somebody. What is far out
  // gets a z of 99, which IsThere turns down; an unknown place is reported and gives the middle of
  // the room.
  Vec3 PlaceOf(const std::string& what) {
    if (auto person = where.find(what); person != where.end()) return person->second;
    Node* place = FindPlace(what);
    bool isFar = what.starts_with("Tram") && (!place || play.Location != "Stop");  // or seen through a window
    if (!room || isFar) return {0, 0, 99};
    if (!place) return Error("there is no place " + what + " in " + play.Location), Vec3{};
    Node* front = FindBelow(*place, "Front");
    // A thing may have a node that marks where one stands before it; otherwise its own position is
    // taken.
    return room->ToLocal((front ? front : place)->Position());
  }
  static bool IsSmall(const std::string& who) { return who == "Wanda" || Pets.contains(who); }
  // Whoever is off or hidden is kept at a height of -99 instead of being removed, so he is still
  // known and may speak.
  static bool IsThere(Vec3 at) { return at.y > -9 && at.z < 50; }                   // others are only heard, or far out
  // Follows the line from the eye to the plane at z 0. With the eye at z -10, something 1 to the
  // side is seen at 1 when it stands at z 0, but at .5 when it stands at z 10.
  float Across(Vec3 at) const { return (at.x - eye.x) * -eye.z / (at.z - eye.z); }  // where the audience sees it
  // How much one is in the way of the other.
  float Crowding(Vec3 at, bool isSmall, Vec3 other, bool isOtherSmall) const {
    // Standing within .65 of each other costs 20, which outweighs the rest. Hiding costs up to .8
    // * 4 = 3.2, but only a quarter of that if the nearer one is small, for one sees over him.
    constexpr float Body = .65f, Sight = .8f;
    float hidden = std::max(0.f, Sight - std::abs(Across(at) - Across(other)));
    bool isBehindSmall = at.z < other.z ? isSmall : isOtherSmall;
    return (Distance({at.x, 0, at.z}, {other.x, 0, other.z}) < Body ? 20 : 0) + hidden * (isBehindSmall ? 1 : 4);
  }
  // Answers from 0 to 4. Only what lies wholly nearer to the audience than the person can cover
  // him.
  float Covering(const Bounds& thing, Vec3 at, bool isSmall) const {
    if (at.z < thing.max.z) return 0;
    constexpr float Half = .3f;
    float left = Across({thing.min.x, 0, thing.min.z}), right = Across({thing.max.x, 0, thing.min.z}), x = Across(at);
    float hidden = std::clamp(std::min(right, x + Half) - std::max(left, x - Half), 0.f, 2 * Half) / (2 * Half);
    // Height counts gradually: for a grown person a thing of .9 hides nothing, one of 1.15 half
    // and one of 1.4 all. For a small one this begins at .4.
    return 4 * hidden * std::clamp((thing.max.y - (isSmall ? .4f : .9f)) * 2, 0.f, 1.f);
  }
  void FindFurniture() {
    for (auto& thing : room->Children()) {
      Bounds box = Bounds::Nothing();
      thing->EachBelow([&](Node& node) {
        if (auto* solid = node.Get<Renderer>()) box.Add(solid->WorldBounds());
      });
      if (box.IsEmpty()) continue;
      box.min = room->ToLocal(box.min), box.max = room->ToLocal(box.max);
      // What is wider than 3, hangs higher than .5 or begins behind z 2 is left out, as people
      // can't be kept from standing near it.
      bool isPartOfTheRoom = box.max.x - box.min.x > 3 || box.min.y > .5f || box.min.z > 2;
      if (!isPartOfTheRoom) furniture.push_back(box);
    }
  }
  // In a room without a walk mesh every spot counts as floor, or nobody could be placed there.
  bool IsFloor(Vec3 at) const { return !hasFloor || Walking::Nearest(room->ToWorld(at), .1f); }
  // As near as possible, where one stands on the floor and hides nobody.
  Vec3 Free(const std::string& who, Vec3 at) const {
    if (!IsThere(at)) return at;
    // Tries 72 spots around the wanted one and takes the cheapest. The wanted one comes first and
    // only a lower cost replaces it, so with equal costs it stays.
    Vec3 best = at;
    float least = 1e9f;
    for (float x : {0.f, .4f, -.4f, .8f, -.8f, 1.2f, -1.2f, 1.6f, -1.6f})
      for (float z : {0.f, -.4f, .4f, -.8f, .8f, -1.3f, -1.9f, -2.3f}) {
        Vec3 there = at + Vec3{x, 0, z};
        // Leaving the floor costs 100, so it happens only if no spot on the floor is reasonable.
        float cost = std::abs(x) + std::abs(z) + (IsFloor(there) ? 0 : 100);
        for (auto& [other, place] : where)
          if (other != who && IsThere(place)) cost += Crowding(there, IsSmall(who), place, IsSmall(other));
        // Who stands nearer than the thing to be chosen pays for being less than .9 beside it in
        // the picture, at most 2.7. Small ones may stand before it.
        if (chosen && there.z < chosen->z && !IsSmall(who))
          cost += 3 * std::max(0.f, .9f - std::abs(Across(there) - Across(*chosen)));
        constexpr float HalfOfTheView = .37f;  // at one metre, less half a person
        // With the eye at z -10 the view reaches 3.7 to each side of the middle. Who is seen at
        // 4.2 pays 5 * .5 = 2.5, so he is drawn inwards rather than forbidden to stand there.
        cost += 5 * std::max(0.f, std::abs(Across(there)) + eye.z * HalfOfTheView);
        for (auto& thing : furniture) cost += Covering(thing, there, IsSmall(who));
        if (cost < least) least = cost, best = there;
      }
    return best;
  }
  // A part of a thing, and what isn't on the floor, is one exact spot.
  Vec3 Beside(const std::string& who, const std::string& what) {
    Vec3 at = PlaceOf(what);
    // The height tells a thing on a wall or a table from one on the floor. A person isn't such a
    // spot, however high he sits: one goes to stand near him on the floor.
    bool isSpot = what.find('/') != what.npos || (at.y > .1f && !where.contains(what));
    return isSpot ? at : Free(who, {at.x, 0, at.z});
  }
  float WayLength(Vec3 from, Vec3 to) const {
    float length = 0;
    if (hasFloor && IsThere(from) && IsThere(to)) {
      Vec3 last = room->ToWorld(from);
      for (auto& corner : Walking::Way(last, room->ToWorld(to)))
        length += Distance(std::exchange(last, corner), corner);
    }
    // The straight line is the least, so that a missing or broken way over the mesh can't make
    // somebody arrive too early.
    return std::max(length, Distance(from, to));
  }
  // On a stage nobody turns his back. Who does nothing in particular turns to the others.
  float Facing(const std::string& who, const std::string& clip) const {
    // Angles in degrees, where 180 looks straight at the audience. Side is the most that a place
    // may turn somebody away from it, Aside the most that the others may.
    constexpr float Side = 62, Aside = 26;
    // Needs an entry for the person; Act makes one when it writes the position, just before it
    // asks for this.
    Vec3 at = where.at(who);
    // Who speaks with his hands turns to people and not to the thing he stands at, so the place is
    // left out for these clips.
    bool tells = clip.starts_with("Tell") || std::ranges::count(Gestures, clip, [](auto& one) { return one.second; });
    Node* place = room && !tells && places.contains(who) ? FindPlace(places.at(who)) : nullptr;
    if (Node* spot = place ? FindBelow(*place, "Front") : nullptr) place = spot;
    if (place) {
      float turned = std::remainder((room->Rotation().Inverse() * place->Rotation()).ToEuler().y - 180, 360.f);
      // The place would turn him too far away. He is shown from the side instead, facing the
      // middle: at 118 from the half with negative x, at 242 from the other.
      if (std::abs(turned) > Side) return at.x < 0 ? 180 - Side : 180 + Side;
      // A clip such as Sit or Press follows the direction of the place. Who is idle looks at the
      // others instead.
      if (clip != "Idle") return 180 + turned;
    }
    float sum = 0, count = 0;
    for (auto& [other, there] : where)
      if (other != who && IsThere(there)) sum += there.x, ++count;
    // Looks towards the average x of the others: if that is .4 further along x he turns by 10, to
    // 170, and from about 1 on by the full 26. Alone he faces the audience.
    return count > 0 ? 180 - std::clamp((sum / count - at.x) * 25, -Aside, Aside) : 180;
  }
  // With "Sofa/Seat1" taken by somebody, "Sofa" gives "Sofa/Seat2" if the room has it. If nothing
  // is free, the thing itself is the answer. Without a room the first name that nobody has is
  // used.
  std::string SeatOf(const std::string& what, bool lies) const {  // the first free one there
    if (what.starts_with("Tram") || what.find('/') != what.npos) return what;
    std::vector<const char*> seats{"Seat1", "Seat2", "Seat3", "Seat4", "Seat", "Bed"};
    if (lies) seats = {"Bed", "Seat2", "Seat1", "Seat3", "Seat"};
    for (auto* seat : seats) {
      auto name = what + "/" + seat;
      if (std::ranges::none_of(places, [&](auto& p) { return p.second == name; }) && (!room || FindPlace(name)))
        return name;
    }
    return what;
  }

  // ---- clips ----

  std::size_t Add(std::string track, std::string kind, Values values, float length) {
    clips.push_back({group, std::move(track), std::move(kind), std::move(values), now, now + length, lineOfFile});
    return clips.size() - 1;
  }
  // This can lengthen a clip as well as cut it: an idle clip is written with no length and reaches
  // its real end here. It can't end before it starts.
  void End(const std::string& track, float at) {
    for (auto clip : running[track]) clips[clip].to = std::max(clips[clip].from, at);
    running[track].clear();
  }
  // What somebody does goes on until the next thing fades in.
  void Act(const std::string& who, std::string kind, Values values, float length) {
    // One track for each person, so that what he does next replaces what he did. The position
    // written into the clip is the one known now, so whoever moves him must change it before
    // calling this.
    auto track = "HeroControl " + who;
    result.People.insert(who);
    std::string clip;
    for (auto& [name, value] : values)
      if (name == "ClipName") clip = value;
    values.emplace_back("Position", ToText(where[who]));
    values.emplace_back("Yaw", ToText(Facing(who, clip)));
    until[who] = now + length;
    if (hasFloor && IsThere(where[who]) && where[who].y < .1f && places[who].find('/') == std::string::npos &&
        !Walking::Nearest(room->ToWorld(where[who]), .3f))
      Error(who + " can't stand at " + places[who]);
    // What would begin at the same moment never does.
    std::erase_if(running[track], [&](auto clip) { return clips[clip].from >= now && (clips[clip].to = -1, true); });
    // The old clip goes on for .15 into the new one. MakeTracks later turns this overlap into the
    // fades of both.
    End(track, now + Fade);
    running[track] = {Add(track, std::move(kind), std::move(values), length)};
  }
  // Sets the clock to the given moment for one clip and then back, so the rest after an action can
  // be written in advance. As it has no length, it also leaves until at the moment when the action
  // is over.
  void Idle(const std::string& who, float from) {
    float back = std::exchange(now, from);
    Act(who, "ActionHeroWeak", {{"Point", places[who]}, {"ClipName", posture[who].empty() ? "Idle" : posture[who]}}, 0);
    now = back;
  }

  // Who sits does it sitting, and who lies stays as he is.
  void Gesture(const std::string& who, const std::string& clip, float length) {
    // Who sits keeps the clip Sit, and the gesture is laid over it. Otherwise he would stand up
    // for as long as he tells something.
    Values values{{"Point", places[who]}, {"ClipName", clip}};
    if (posture[who] == "Sit") values = {{"Point", places[who]}, {"ClipName", "Sit"}, {"Over", clip}};
    if (posture[who] != "Lie") Act(who, "ActionHeroWeak", std::move(values), length);
  }

  // ---- the picture ----

  void Look(const std::string& at, float floor = .27f) {
    // A new shot in the common part ends those of the branches too. Within a branch only its own
    // is replaced.
    if (!branching) shots.clear();
    // The box starts inside out, with its low corner above the high one, so that the first point
    // included sets both.
    auto& shot = shots[group] = {Add("GameControl Cameras", "Camera", {{"Place", at}, {"Floor", ToText(floor)}}, 1),
                                 Vec3{1, 1, 1} * 1e6f, Vec3{1, 1, 1} * -1e6f};
    linesInShot = 0;
    if (at == "all" || at == "people" || !room) return;
    if (where.contains(at)) return Include(shot, where[at]);
    Node* place = FindPlace(at);
    if (!place) return Error("there is no place " + at + " in " + play.Location);
    Vec3 seen = room->ToLocal(place->Position());
    constexpr float Wall = 2.1f, Hanging = 2.3f;
    // What is on the back wall is aimed at no lower than 2.3, even if its node lies at the floor.
    if (seen.z > Wall && seen.z < 3) seen.y = std::max(seen.y, Hanging);
    Include(shot, seen);
  }
  // Relies on Place being the first value of a camera clip.
  bool Shows(const std::string& what) {
    auto shot = shots.contains(group) ? shots.find(group) : shots.find("Base");
    return shot != shots.end() && clips[shot->second.clip].values[0].second == what;
  }
  // Whoever speaks is to be seen until the camera moves on.
  void Include(Vec3 at) {
    for (auto& [of, shot] : shots)
      if (!branching || of == group || (of == "Base" && !shots.contains(group))) Include(shot, at);
  }
  void Include(Shot& shot, Vec3 at) {
    constexpr float Back = 2.2f;
    if (!IsThere(at)) return;
    // Pulled along the line of sight to z 2.2, so it keeps its place across the picture without
    // making the box deep. With the eye at x 0 and z -10, a point at x 3 and z 14.4 becomes x 1.5.
    if (at.z > Back) at.x = eye.x + (at.x - eye.x) * (Back - eye.z) / (at.z - eye.z), at.z = Back;  // through a window
    auto &low = shot.low, &high = shot.high;
    low = {std::min(low.x, at.x), std::min(low.y, at.y), std::min(low.z, at.z)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y), std::max(high.z, at.z)};
    auto& values = clips[shot.clip].values;
    // Keeps Place and Floor and drops the corners of an earlier call, so each of the two is
    // written once.
    values.resize(2);
    values.insert(values.end(), {{"From", ToText(low)}, {"To", ToText(high)}});
  }

  // Any other clip, by its name: "play HoleEffect 1.5 Y=-.2 FadeOut=1", and "On=Mira" for what it moves.
  float PlayClip(const std::string& text) {
    std::istringstream in(text);
    std::string kind, field, on;
    float seconds = 1;
    in >> kind >> kind >> seconds;
    // Here the kind must exist, as the author names it himself; for other clips an unknown kind is
    // left out quietly in Make.
    auto* type = FindType<TimelineClip>(kind + "Behaviour");
    if (!type) return Error("there is no clip " + kind), 0;
    Values values;
    while (in >> field) {
      auto is = field.find('=');
      if (is == field.npos) return Error("a value needs a name: " + field), 0;
      auto name = field.substr(0, is), value = field.substr(is + 1);
      if (name == "On") on = value;
      else if (type->FindField(name)) values.emplace_back(name, value);
      else Error(kind + " has no " + name);
    }
    // Signals share one track. Other clips get a track for each thing they move, whose name is the
    // part after the blank.
    bool isSignal = FindType<SignalBehaviour>(kind + "Behaviour");
    auto track = isSignal ? "Signals" : on.empty() ? "Extra" : "Extra " + on;
    return Add(track, kind, std::move(values), seconds), seconds;
  }

  // One direction. Answers how long it takes.
  float Direct(const std::string& text) {
    // Clips begin at the present moment, and the answer is only how long the play has to wait for
    // them. 0 means that others need not wait.
    std::istringstream in(text);
    std::string who, verb, what, how;
    in >> who >> verb >> what >> how;
    // "beat 2" takes 2 * .8 = 1.6 seconds.
    if (who == "beat") return std::stof(verb) * Beat;
    if (who == "sound") return Add("GameControl Sounds", "Sound", {{"Sound", verb}}, 1), 0;
    if (who == "camera") return Look(verb), 0;
    if (who == "Tram") {
      constexpr float Seconds = 2.5f;
      return Add("Tram", "Tram", {{"Arrives", verb == "Arrives" ? "true" : "false"}}, Seconds), Seconds;
    }
    if (who == "install") {
      if (room && !FindPlace(verb)) Error("there is no slot " + verb + " in " + play.Location);
      return Add("Signals", "SetSlotItem", {{"SlotId", verb}, {"ItemId", what}}, 1), 0;
    }
    if (who == "hide" && where.contains(verb)) {
      // The clip has to be written before the person is moved away, since it takes his position
      // from there.
      Act(verb, "HideHero", {}, 0);
      return where[verb] = {0, -99, 0}, 0;
    }
    bool isShown = who == "show";
    // What the decors know is switched by another signal than the other things of the room.
    auto* decors = Find<world::DecorsDef>();
    if ((isShown || who == "hide") && decors && decors->GetDecor(verb))  // for good
      return Add("Signals", "ChangeState", {{"DynamicObjectId", verb}, {"Activate", ToText(isShown)}}, .1f), 0;
    if (isShown || who == "hide") {
      if (room && !FindPlace(verb)) Error("there is no " + verb + " in " + play.Location);
      return Add("Signals", "ShowThing", {{"Id", verb}, {"Activate", ToText(isShown)}}, .1f), 0;
    }
    if (who == "pet") return Add("Signals", "SetMinion", {{"MinionId", verb}}, .1f), 0;
    if (who == "play") return PlayClip(text);
    if (who == "set") return Add("Signals", "SetVariable", {{"Id", verb}, {"Value", what}}, .1f), 0;
    if (who == "hour") {
      if (what != "to") Error("an hour goes from one to another: hour 4 to 7");
      return Add("GameControl Hour", "WeatherControl", {{"From", verb}, {"To", how}, {"FadeIn", "3"}}, 3), 3;
    }
    if (who == "fade")
      return Add("GameControl Fade", "ShowScreen",
                 {{"Template", "UI/QuestScreen/Dark"}, {"FadeIn", ".35"}, {"FadeOut", ".35"}}, 1),
             .5f;  // what comes next happens in the dark
    // The clock is moved past it here and not through the answer, and the stretch that can be
    // skipped starts anew behind it.
    if (auto asked = Asked.find(who); asked != Asked.end()) {
      EndSkip();
      Add("GameControl", asked->second, {{"Id", verb}, {"Variable", what}}, .5f);
      now = busy = skipFrom = now + .5f;  // nobody speaks over it
      return 0;
    }

    // Only kept for now: it becomes the values of the clip that finishes the quest, at the end of
    // Read.
    if (who == "rewards") return rewards = {{"RewardWindow", verb}, {"Text", what}, {"Image", how}}, 0;
    if (who == "quest") return Add("Signals", "QuestNotification", {}, .1f), 0;  // it waits from now on

    if (who == "skins") {  // at a slot, out of a set
      // Waits until everybody is done, then gives the player the stage for 1 second and a beat,
      // 1.8 in all.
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
      // The posture is what he returns to after each gesture, until he is placed anew or walks
      // away.
      posture[who] = stands || Pets.contains(who) ? "Idle" : verb == "sits" ? "Sit" : "Lie";
      // The seat must be found first, because the position is that of the seat and not of the
      // whole thing.
      places[who] = stands ? what : SeatOf(what, verb == "lies");
      where[who] = stands ? Beside(who, what) : PlaceOf(places[who]);
      return Idle(who, now), stands ? 0 : .6f;
    }
    // Reported, but the direction is still carried out, so later lines don't fail only because of
    // this one.
    if (!where.contains(who)) Error(who + " isn't in the scene yet");
    if (verb == "holds") {
      // Added to what he holds already, without ending it, so he can have something in each hand.
      // "drops" ends all of it.
      auto track = "HeroSocketControl " + who;
      return running[track].push_back(Add(track, "HeroSocket", {{"Item", what}}, Forever)), 0;
    }
    if (auto dress = Clothes.find(verb); dress != Clothes.end())
      return Add("Signals", dress->second, {{"Who", who}, {"SkinId", what}}, .1f), 0;
    if (verb == "changes") return Add("Signals", "RestoreHeroEquippedSkin", {{"Who", who}}, .1f), 0;
    if (verb == "drops") return End("HeroSocketControl " + who, now), 0;
    if (verb == "goes") {
      auto at = Beside(who, what);
      // Small ones walk at .7 of the speed: 3 metres take a grown person 2 seconds, and a small
      // one about 2.9.
      float speed = (how == "fast" ? FastSpeed : WalkSpeed) * (IsSmall(who) ? .7f : 1);
      float length = std::max(.3f, WayLength(where[who], at) / speed);
      // Who was off is nearly 100 away, which would take over a minute. Such a way is given 1
      // second.
      if (length > 8) length = 1;  // he comes from outside
      where[who] = at, places[who] = what, posture[who] = "Idle";
      Act(who, "MoveHeroWeak", {{"Point", what}, {"ClipName", "Hop"}}, length);
      // Written at once for the moment of arrival, so that he stands still there even if no later
      // line names him.
      Idle(who, now + length);
      return length;
    }
    // Verbs of the language are written small, and those with a capital are names of clips.
    if (verb.empty() || !std::isupper(static_cast<unsigned char>(verb[0])))
      return Error("what does this mean? " + text), 0;
    auto clip = LoadNow<Clip>("Clips/" + verb);  // Press, Point, Look …
    if (!clip) return Error(who + " can't " + verb), 0;
    // A clip that repeats has no end of its own and gets 1.6 seconds; any other lasts as long as
    // it is, but at least .5.
    float length = clip->Loop ? 1.6f : std::max(.5f, clip->Seconds());
    Gesture(who, verb, length);
    Idle(who, now + length);
    return length;
  }
  void DirectAll(const std::string& text) {
    // A new line of directions waits for all before it. Those joined by " + " begin together, and
    // the longest decides when the next may start.
    now = busy;
    float longest = 0;
    for (std::size_t from = 1; from < text.size();) {
      auto to = std::min(text.find(" + ", from), text.size());
      longest = std::max(longest, Direct(text.substr(from, to - from)));
      from = to + 3;
    }
    // Who speaks next may begin while the others still walk: his clip lasts as long as they do.
    busy = std::max(busy, now + longest);
    // After a beat the words wait as well. Without this the next line would be spoken into the
    // silence.
    if (text.starts_with("> beat")) now = busy;
  }

  // ---- branches ----

  void EndSkip() {  // nothing is skipped across what the player does
    // Stretches of up to 1 second aren't worth a skip. The start isn't moved here, so the caller
    // has to set it behind whatever stops the skip.
    if (now - skipFrom > 1) clips.push_back({"Base", "CutsceneSkip", "CutsceneSkip", {}, skipFrom, now, lineOfFile});
  }
  // What went on before goes on in both branches, each of which may end it.
  void BeginBranch(const std::string& which) {
    if (!answered) return Error("no choice comes before this branch");
    if (!branching) {
      branching = true, branchStart = branchEnd = busy, branchLine = lastLine = line;
      ends.clear(), after.clear(), before = running;
      // In the common part they stop where the roads part, and each branch gets copies of its own
      // below. So one branch can end a thing that goes on in the other.
      for (auto& [track, on] : before)
        for (auto clip : on) clips[clip].to = std::max(clips[clip].from, branchStart);
    } else {
      Keep();
    }
    group = which, now = busy = branchStart, line = branchLine, running.clear();
    ends[group] = branchStart;
    for (auto& [track, on] : before)
      for (auto clip : on) {
        // After an earlier choice clips of both answers can be open. Each group carries on those
        // of Base and its own, or somebody would do two things at once.
        if (clips[clip].group != "Base" && clips[clip].group != group) continue;  // of an earlier answer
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
    // A branch that wasn't written is begun all the same, empty, so that what was going on before
    // goes on there too.
    for (auto* other : {"GroupA", "GroupB"})
      if (!ends.contains(other)) BeginBranch(other);
    Keep();
    // The shorter branch jumps over the rest of the longer: if A ends at 12 and B at 15, A gets a
    // skip from 12 to 15. Behind it both meet in the common part.
    for (auto& [of, end] : ends)
      if (end < branchEnd) clips.push_back({of, "ForwardSkip", "ForwardSkip", {}, end, branchEnd, lineOfFile});
    // What either branch left open stays open, so a later direction ends it in both. Lines are
    // counted on from the longer one, which keeps the keys apart.
    running = after, now = busy = branchEnd, line = lastLine, group = "Base", branching = false;
  }

  // ---- words ----

  std::string Key(const std::string& text, const std::string& who, const std::string& place) {
    // A line that is too long is reported, but still listed.
    auto key = play.Name + "." + place;
    if (CodePoints(text) > LongestLine) Error(std::to_string(CodePoints(text)) + " letters: " + text);
    result.Lines.push_back({key, who, text});
    return key;
  }
  void Say(const std::string& text) {
    auto colon = text.find(": ");
    if (colon == text.npos) return Error("what does this mean? " + text);
    std::string who = text.substr(0, colon), said = text.substr(colon + 2), mood;
    // "(Smile) Hello" gives the mood Smile and the text Hello. An unknown mood is reported and
    // passed on.
    if (auto end = said.find(") "); said.starts_with('(') && end != said.npos) {
      mood = said.substr(1, end - 1), said = said.substr(end + 2);
      if (!Moods.contains(mood)) Error("there is no mood " + mood);
    }
    auto second = who.find(" and ");  // "Odile and Emil": one bubble for both
    std::string first = who.substr(0, second), other = second == who.npos ? "" : who.substr(second + 5);
    for (auto& one : {first, other})
      if (!one.empty() && !where.contains(one)) Error(one + " speaks, but isn't in the scene");
    // If somebody walks for 2 more seconds, the line lasts 2 seconds; if nobody does anything,
    // half a second.
    float length = std::max(LineTime, busy - now);  // the player pauses at its end, when nobody walks any more
    auto key = Key(said, who, std::to_string(++line) + (branching ? group.substr(5) : ""));
    // One has seen the room. Now one wants to see faces.
    if (++linesInShot == 2 && Shows("all") && !branching) Look("people");
    // One tells with a hand, too, unless it is busy.
    for (auto& one : {first, other}) {
      if (!where.contains(one)) continue;
      Include(where[one]);
      // Who is still doing something keeps doing it, and who isn't seen needs no gesture. The
      // small margin is for rounding.
      if (!IsThere(where[one]) || until[one] > now + .01f) continue;
      auto gesture = Gestures.find(mood);
      // Without a gesture for the mood the hands take turns: odd lines use Tell, even ones
      // TellLeft.
      auto clip = gesture != Gestures.end() ? gesture->second : line % 2 ? "Tell" : "TellLeft";
      Gesture(one, clip, 0);
      Idle(one, now + length);
    }
    // This has to be the last clip that is added here: a choice in the next line looks for its
    // question at the end of the list.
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
        if (end != 0 && end + 1 == from.size()) return from.substr(1, end - 1);
        return Error("an answer stands between quotes"), from;
      };
      // The question is the line before it: it stays while one thinks.
      Values values;
      std::string speaker;
      // The question becomes part of the choice, with the same speaker and on the same track. Its
      // own clip is taken away and the clock set back to its start, so it isn't said twice.
      if (!clips.empty() && clips.back().kind == "Dialog") {
        values = clips.back().values, speaker = clips.back().track;
        now = busy = clips.back().from;
        clips.pop_back();
      } else {
        Error("the line before a choice is its question");
      }
      EndSkip();
      // The first choice has keys ending in AnswerA and AnswerB, the second in Answer2A and
      // Answer2B.
      auto number = ++choices > 1 ? std::to_string(choices) : "";
      values.insert(values.end(), {{"KeyA", Key(quoted(first), "", "Answer" + number + "A")},
                                   {"AnswerA", quoted(first)},
                                   {"KeyB", Key(quoted(second), "", "Answer" + number + "B")},
                                   {"AnswerB", quoted(second)}});
      Add(speaker, "Choice", values, .5f);
      skipFrom = clips.back().to;
    } else {
      // If a recalled choice already lies in the present stretch, the stretch ends here and a new
      // one begins. The first one finds -1 and changes nothing.
      if (std::exchange(recalled, now) >= skipFrom) EndSkip(), skipFrom = now;  // a skip takes one road at a time
      // For "? ChoiceSign A Rooms | B Soup" the variable is ChoiceSign and the value Soup, which
      // stands for B.
      Add("Signals", "RecalledChoice", {{"Variable", text.substr(2, a - 3)}, {"ValueB", second}}, .1f);
    }
    now = busy = clips.back().to;
    answered = true;
  }

  void Choose(const std::string& slot) {
    now = busy;
    EndSkip();
    if (room && !FindPlace(slot)) Error("there is no slot " + slot + " in " + play.Location);
    constexpr float AboveTheChoice = .36f;
    // The bottom of the picture is set higher than usual for this shot, .36 instead of .27.
    Look(slot, AboveTheChoice);
    for (auto& [who, place] : places)
      if (place.starts_with(slot + "/Seat")) Error(who + " sits on what is being chosen");
    // The count is also how Read knows that there is a quest to finish.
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
    // The hour and the first picture are set at 0, and people come at .2, when both are there.
    now = 0;
    Add("Signals", "SetVariable", {{"Id", "Hour"}, {"Value", Hours.find(hour)->second}}, .1f);
    Look("all");
    now = .2f;
    std::istringstream people(text.substr(dot + 1));
    // Splits at each full stop; pieces of one or two letters, such as the blank at the end, are no
    // directions. How long they take doesn't matter here, as everybody is in place when the play
    // begins.
    for (std::string part; std::getline(people, part, '.');)
      if (part.size() > 2) Direct(part);
  }

  void Read() {
    if (room) {
      // The eye comes first: placing people, weighing furniture and pulling far points nearer all
      // reckon from it.
      if (auto* camera = room->GetBelow<VirtualCamera>(true)) eye = room->ToLocal(camera->Object().Position());
      hasFloor = Walking::Nearest(room->Position(), 20).has_value();
      if (hasFloor) FindFurniture();
      for (auto& text : play.Lines)
        if (Node* slot = text.starts_with("@ ") ? FindPlace(text.substr(2)) : nullptr)
          chosen = room->ToLocal(slot->Position());
    }
    for (auto& text : play.Lines) {
      if (++lineOfFile == 1) {
        Begin(text);
        continue;
      }
      // An empty line closes the branches, and one that starts with a bracket is a remark. Neither
      // takes any time.
      if (text.empty()) EndBranches();
      if (text.empty() || text[0] == '(') continue;
      if (text[0] == '>') DirectAll(text);
      else if (text.starts_with("@ ")) Choose(text.substr(2));
      else if (text[0] == '?') Ask(text);
      else if (text == "A:" || text == "B:") BeginBranch(text == "A:" ? "GroupA" : "GroupB");
      else Say(text);
      // Noted after each line, as the branch may end with any of them.
      if (branching) ends[group] = busy, branchEnd = std::max(branchEnd, busy);
    }
    EndBranches();
    now = std::max(now, busy);
    EndSkip();
    if (slots) Add("GameControl", "FinishQuest", rewards, .2f);  // what comes before a quest finishes nothing
    Add("Signals", "SyncCamera", {}, .1f);
    now += .4f;
    // Nothing outlasts the play, which also gives the clips without an end a real one.
    for (auto& clip : clips) clip.to = std::min(clip.to, now);
    // The last thing that somebody does has nothing after it to end it and may have no length, so
    // it is stretched to the end.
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
      // A value that the clip has no field for, or an empty one, is passed over, and the field
      // keeps its default.
      if (!field || value.empty()) continue;
      try {
        // The cast gives the start of the whole object, whatever its type, which a field found
        // through that type needs.
        Parse(*field->type, field->In(dynamic_cast<void*>(clip.get())), value);
      } catch (const std::exception& error) {
        // Reading is long over by now, so the error is given the line that the clip came from.
        lineOfFile = written.line;
        Error(error.what());
      }
    }
    return clip;
  }
  void MakeTracks() {
    std::map<std::pair<std::string, std::string>, std::shared_ptr<TimelineTrack>> tracks;
    // Clips change places here, so no index from the reading may be used any more. Those that
    // start together stay in the order in which they were written.
    std::ranges::stable_sort(clips, {}, &Written::from);
    for (auto& written : clips) {
      auto clip = written.to < 0 ? nullptr : Make(written);
      if (!clip) continue;
      auto& track = tracks[{written.group, written.track}];
      if (!track) {
        // "HeroControl Mira" makes a HeroControlTrack with the name Mira. If there is no such
        // type, a plain track carries the clips.
        auto blank = written.track.find(' ');
        auto* type = FindType<TimelineTrack>(written.track.substr(0, blank) + "Track");
        track = type && type->make
                    ? std::shared_ptr<TimelineTrack>(static_cast<TimelineTrack*>(MakeAs(*type, typeid(TimelineTrack))))
                    : std::make_shared<TimelineTrack>();
        if (blank != written.track.npos) track->Name = written.track.substr(blank + 1);
        // The branches start silent; only the common part plays by itself.
        track->Group = written.group, track->Muted = written.group != "Base";
      }
      track->Clips.push_back(clip);
    }
    for (auto& [name, track] : tracks)  // what somebody does fades into the next thing
      if (name.second.starts_with("HeroControl ")) {
        for (std::size_t i = 2; i < track->Clips.size(); ++i) {  // never three at once
          auto &last = *track->Clips[i - 2], &next = *track->Clips[i];
          // The clip before the last one ends at the latest when this one starts. It is only ever
          // shortened, and to nothing at worst.
          last.Duration = std::clamp(next.Start - last.Start, 0.f, last.Duration);
        }
        for (std::size_t i = 1; i < track->Clips.size(); ++i) {
          auto &last = *track->Clips[i - 1], &next = *track->Clips[i];
          // A clip that ends at 5.15 and one that starts at 5 get .15 each, so one grows as the
          // other goes.
          if (last.End() > next.Start) last.FadeOut = next.FadeIn = last.End() - next.Start;
        }
      }
    // The common tracks come first: a choice decides before the roads behind it begin.
    // And the tram even before whoever is in it.
    for (bool isTram : {true, false})
      for (auto& [name, track] : tracks)
        if ((name.second == "Tram") == isTram) result.Tracks.push_back(track);
  }
};

}  // namespace

// In a room named Home "Sofa" is sought as HomeSofa and then as Sofa, first below Spots and then
// in the whole room. With "Sofa/Seat1" the search goes on if a Sofa is found that has no Seat1.
// Answers null if there is none.
Node* FindPlace(Node& room, const std::string& name) {
  auto slash = name.find('/');
  auto whole = name.substr(0, slash), inRoom = (room.Name == "NumberSeven" ? "Seven" : room.Name) + whole;
  Node* spots = FindBelow(room, "Spots");
  for (Node* top : {spots, &room})
    for (auto* wanted : {&inRoom, &whole}) {
      Node *found = top ? FindBelow(*top, *wanted) : nullptr, *spot = nullptr;
      if (!found || slash == name.npos) {
        if (found) return found;
        continue;
      }
      auto part = name.substr(slash + 1);  // first of the thing that stands there now
      // All nodes are visited, but only the first match is kept.
      found->EachBelow([&](Node& node) { spot = !spot && node.Name == part ? &node : spot; });
      if (!spot) spot = FindBelow(*found, part);
      if (spot) return spot;
    }
  return nullptr;
}

// Works without a room too: places aren't checked then and count as far out, but the words and
// many errors are still found.
Staging Stage(const Play& play, Node* room) {
  Reader reader{.play = play, .room = room};
  reader.Read();
  return std::move(reader.result);
}

// Registered while the program starts, before any play is asked for by it.
static const bool loads = AddLoader<Play>({"play"}, [](const ContentFile& file) {
  auto play = std::make_shared<Play>();
  play->Name = file.Name(), play->File = file.path;
  std::istringstream in(file.Read());
  for (std::string line; std::getline(in, line);) {
    while (!line.empty() && std::isspace(static_cast<unsigned char>(line.back()))) line.pop_back();
    // Empty lines are kept, since they close branches and since errors count the lines as they are
    // in the file.
    play->Lines.push_back(line);
  }
  if (play->Lines.empty()) throw std::runtime_error(file.path + " is empty");
  // If the first line has no comma, all of it is taken as the place; the Reader reports that line
  // later.
  play->Location = play->Lines[0].substr(0, play->Lines[0].find(','));
  return play;
});

}  // namespace story
