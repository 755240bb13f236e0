#pragma once
#include <limits>

#include "engine/render/camera.h"
#include "engine/render/drawn.h"

namespace engine {

// What a camera drew last.
struct Camera::View {
  struct Item {
    Renderer* renderer;
    int clip;    // among the clip areas; -1 is none
    int canvas;  // among the canvases; -1 is none
    int canvasOrder = 0, order = 0;
    bool above = false;  // graphics come first
    float depth = 0;
    int place;  // in the tree
    bool inSight = false;
    bool visible = false;              // and drawn: nothing hides it
    Bounds shown = Bounds::Nothing();  // where the window shows it
    int rank = -1;                     // among all that the window shows, from below; -1 is not there
  };
  std::vector<Item> items;       // in drawing order
  const Item* ground = nullptr;  // fills the screen: what lies below it is never seen
  DrawList list;
  // Of these alone there is a list of their own while they move and all others rest.
  std::size_t movingFrom = 0, movingTo = 0;
  DrawList moving;
  std::pair<std::vector<DrawCall>, std::vector<std::uint32_t>> before;  // their memory is for the next list
  int gathered = 0, layers = 0;
  std::uint32_t changes = 0;
  bool isNew = true;         // the window hasn't shown it yet, or from elsewhere
  int shown = 0;             // so many items the window shows
  std::vector<Bounds> gone;  // where it shows some that are there no longer
};

// What the window doesn't show yet of what a camera sees.
struct Unshown {
  bool isKnown = false;  // else it may be anything
  std::vector<PixelRect> parts;
  std::size_t below = 0, above = 0;  // so many visible items rest below and above all that has changed
};

// Writes draw lists.
struct Drawing {
  static DrawList& Prepare(Camera& camera);
  static int Gathering();     // goes up when the renderers of the scene have to be gathered anew
  static void TellVisible();  // who has come into view or left it, after all cameras have drawn
  // Where on the image that a camera draws something is, in pixels; what overlaps is one.
  static std::vector<PixelRect> Covered(const Camera& camera);
  static std::vector<PixelRect> Covered(const Camera& camera, std::size_t from, std::size_t to);
  static std::size_t StateOf(const Camera& camera, PixelRect part);  // another one when that looks other than before
  static constexpr float Loose = 1.2f;                               // for parts that may be drawn twice
  static void Add(std::vector<PixelRect>& all, PixelRect part, float most = std::numeric_limits<float>::max());
  static Unshown Changed(const Camera& camera);
  static void SetShown(Camera& camera);

  // The items that have so many visible ones below and above them: from the first to before the last.
  static std::pair<std::size_t, std::size_t> Between(const Camera& camera, std::size_t below, std::size_t above);
  // How many times the screen is covered by what lies below and above of some items; 0 when they can't be drawn apart.
  static float Around(const Camera& camera, std::size_t from, std::size_t to);
  static DrawList& ListOf(Camera& camera, std::size_t from, std::size_t to);  // of the moving ones
  static void Play(Camera& camera, std::size_t from, std::size_t to, RenderTexture& image, bool clear);
  static void PlayPart(Camera& camera, PixelRect part);                          // only what lies there in its picture
  static void PlayWithin(Camera& camera, PixelRect part, RenderTexture& image);  // nothing else of it is touched

private:
  static bool Update(Camera& camera);           // what it sees; true when that may lie in another order
  static bool FindVisible(Camera::View& view);  // true when others are visible than before
  static void WriteList(Camera::View& view, DrawList& list, std::size_t from, std::size_t to);  // of some items
  static std::vector<DrawCall> CallsIn(const Camera::View& view, PixelRect part);
};

}  // namespace engine
