#pragma once
#include "engine/assets/asset.h"
#include "engine/assets/template.h"
#include "engine/motion/animator.h"

namespace engine {

// People and pets: rigid parts on bones, which are objects below it, found by name. How they move stands in clips that
// all of them share; for tracks without a bone they simply have none.
struct Figure : Component {
  Asset<Template> Moves;  // whose animator says what it does when
  Asset<Template> Wears;  // from the start

  Node* Bone(std::string_view name) const;  // null when it has none
  // Each part hangs on the bone that it is named after. What it wore before goes.
  void Wear(const Asset<Template>& clothes);
  std::shared_ptr<const Clip> ClipOf(const std::string& name);  // null when there is none
  // Lies over whatever else it does, and stays at its end. Lifted, it runs back. While the animator's IsSitting holds,
  // Sit lies there.
  void Lay(const std::string& clip);
  void Lift(const std::string& clip);

  void OnWake() override;
  void OnLateUpdate() override;

private:
  struct Layer {
    std::string name;
    std::shared_ptr<const Clip> clip;
    detail::Pose::Tracks tracks;
    float time = 0, speed = 1;
  };
  std::map<std::string, std::shared_ptr<const Clip>> clips;
  std::vector<Layer> layers;
  detail::Pose pose;
  std::vector<Ref<Node>> worn;
  bool canSit = false;
  void WearBelow(const Node& clothes);
};

// How a face shows a mood: content/records/People/Moods.json.
struct Mood {
  std::string Name;
  std::vector<std::string> Also;                                    // other words that mean it
  int Index = -1;                                                   // among the emotions of players
  std::string Mouth = "Smile", Says = "Open", Eyes = "Open", Sign;  // what of them is shown; Says: while he speaks
  std::vector<float> Brows;       // higher by, inner end up by degrees; four numbers when left and right differ
  std::vector<float> Lids;        // 0 open, 1 half shut
  std::vector<float> Look, Head;  // eyes to the right and up; nod and tilt, in degrees
};

// Everything on a face that moves. Clips drive Open; it turns to what it looks at, and blinks by itself.
struct Face : Component {
  std::string Mood = "Calm";
  float Open = 0;     // above a half the mouth is
  Ref<Node> Neck;     // turns with its gaze
  Ref<Node> LooksAt;  // none: ahead

  void OnStart() override;
  void OnLateUpdate() override;

private:
  struct Shape {
    std::string name;
    Ref<struct MeshRenderer> body;
    std::shared_ptr<struct Mesh> mesh;
  };
  std::vector<Shape> mouths, eyes, signs;
  Ref<Node> brows[2], sight;
  std::vector<Shape> lids;  // left, right
  Vec3 browAt[2];
  std::string shown;  // the mood
  const engine::Mood* mood = nullptr;
  Vec2 gaze;          // of the neck: yaw, pitch
  double blinks = 0;  // when the next one begins
  bool isBlinking = false;
  std::vector<Shape> ShapesOf(const char* group);
  void Show(const std::vector<Shape>& shapes, const std::string& name);
  void Feel();
  void Gaze();
  void Blink();
};

}  // namespace engine
