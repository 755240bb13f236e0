#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/scene/node.h"

namespace engine {

// A view as text, parsed once and copied from then on: Instantiate(*LoadNow<Template>("UI/Shop/Shop")->Root).
//
//   <Object Name="Window" Rect="center 900x640">       Rect: anchor x,y WxH, or fill left,top,right,bottom
//     <Image Sprite="Parts/sheet" Color="#FFFAF2"/>    a component; attributes are its fields
//     <Use Template="UI/Common/Button" Name="Buy" Icon="Icons/Gold"/>   fills $Icon and Icons/${Icon} in there
//   </Object>
struct Template {
  std::unique_ptr<Node> Root;
  explicit Template(std::unique_ptr<Node> root) : Root(std::move(root)) {}
};

// For those who check views: where their objects and components are written, "file:line", and what the attribute Model
// of an object says.
struct TemplateNotes {
  std::unordered_map<const Living*, std::string> Places;
  std::vector<std::pair<Node*, std::string>> Models;
};

// What can't be understood is logged with file and line and left out. Null when it is no XML at all.
std::unique_ptr<Node> ParseTemplate(const std::string& xml, std::string_view file, TemplateNotes* notes = nullptr);

// "top 0,-20 400x90", "fill 10,10,10,10"; throws when it is none.
Anchors ParseRect(std::string_view text);

}  // namespace engine
