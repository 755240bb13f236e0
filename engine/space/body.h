#pragma once
#include "engine/assets/prepared.h"
#include "engine/space/solids.h"

namespace engine {

// A thing in a room, made of solids. All copies of a template share its mesh.
struct Body : MeshRenderer, Prepared {
  SolidList Solids;     // until they are built
  std::string Texture;  // on sheets and turned things
  bool Casts = true;    // a shadow

  void Prepare() override;
  void OnWake() override;
  void Refresh() override;
  void Finish();  // what a template switches off is built when somebody sees or measures it
};

// Workers begin to read the textures of things that may soon be seen. They are kept for as long as somebody holds them.
void LoadTextures(const Node& things, std::vector<AssetOperation>& held);

}  // namespace engine
