#pragma once
#include "engine/render/camera.h"
#include "engine/render/draw_list.h"

namespace engine {

constexpr Vec3 WorldPlace{0, 0, 500};     // of rooms: where no camera of the interface looks
constexpr Vec3 SecondPlace{200, 0, 500};  // of one that is looked at meanwhile
constexpr int PeopleLayer = 8;            // what moves while the room rests

// The picture of a room, as the camera beside it sees it. While the camera and the room rest, the room is kept as a
// fine picture, and only what is on the people's layer is drawn in each frame, hidden where the room is nearer. While
// they move, all is drawn in a plainer way; the fine picture then comes over it softly.
struct WorldPicture : Component, CameraPainter {
  int Layers = 0xFF;  // of the room

  const std::shared_ptr<Texture>& Image() const { return image; }
  void Want();                                   // somebody shows it in this frame
  bool IsKept() const { return step == Steps; }  // the fine picture is there

  static WorldPicture& Find();  // that of the scene, made when there is none

  void OnEnable() override { Get<Camera>()->Painter = this; }
  void OnDisable() override { Get<Camera>()->Painter = nullptr; }
  void OnStart() override;
  void OnUpdate() override;
  void Paint(Camera& camera) override;

private:
  // The fine picture is drawn in strips, one a frame: in software each takes as long as a frame may.
  static constexpr int Strips = 6, Steps = Strips * 3, Patience = 4;
  Ref<Camera> room, people;
  std::shared_ptr<RenderTexture> coarse, fine;  // the room, with its depth; the fine one only while it is developed
  std::shared_ptr<Texture> depth;               // of the fine one
  std::shared_ptr<RenderTexture> kept, next;    // the same as it is shown
  std::shared_ptr<RenderTexture> shade;         // where things meet
  std::shared_ptr<RenderTexture> crowd, frame;  // people alone, no more than there is of them, and all together
  std::array<std::shared_ptr<RenderTexture>, 2> effects;
  std::shared_ptr<Texture> image;
  struct Group {
    PixelRect place;
    std::size_t state;
    bool operator==(const Group&) const = default;
  };
  std::vector<Group> groups;  // of people, as they were drawn
  std::vector<std::uint32_t> effectVersions;
  int step = 0;
  Matrix seen;      // by the camera, when the room was drawn
  float shown = 0;  // seconds since the fine picture began to come over what was seen before
  std::int64_t drawnAt = 0, wantedAt = 0;

  void Fit();
  DrawList& Prepare(Camera& part, const Camera& eye, RenderTexture& target);
  bool DrawRoom(const Camera& eye);
  bool ShowNext();
  bool DrawPeople(const Camera& eye, bool roomChanged);
  void Develop(const Camera& eye, const char* way, const std::shared_ptr<RenderTexture>& from, RenderTexture& to,
               PixelRect part = {});
  void RunEffects(bool changed);
};

// Draws the world's picture once more through a material, after those that were added before it.
struct CameraMaterialPostEffect : Component {
  Asset<engine::Material> Material;
};

// The camera beside it draws only the edges of triangles.
struct CameraWireframe : Component {
  void OnEnable() override { Get<Camera>()->Wireframe = true; }
  void OnDisable() override { Get<Camera>()->Wireframe = false; }
};

}  // namespace engine
