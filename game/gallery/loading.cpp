/*
 * Drives a progress bar by loading real content: sprites, then sounds, then views, at most 150
 * files of each. The page adds its three shelves to one initializer, passes the progress that this
 * reports into the bound model, and starts it without waiting for the end.
 */
#include "engine/assets/catalogue.h"
#include "engine/async/waits.h"
#include "engine/audio/audio.h"
#include "game/binding/binding.h"
#include "game/foundation/initializer.h"
#include "game/painting/picture_completion.h"

namespace gallery {
namespace {

struct LoadingModel : Context {
  Property<float> Progress;
};
REFLECT(LoadingModel, Context, Progress)

// One kind of content, file by file.
template <class T>
struct Shelf : IInitializable {
  const char* kind;
  explicit Shelf(const char* kind) : kind(kind) {}
  Task<> Initialize(foundation::Progress& progress) override {
    auto files = Catalogue::OfKind(kind);
    const std::size_t count = std::min<std::size_t>(files.size(), 150);
    for (std::size_t i = 0; i < count; ++i) {
      auto one = co_await Load<T>(files[i].key);
      // Counting from i + 1 lets the last file report exactly 1. A kind without files skips the
      // loop, so nothing is divided by zero. The frame awaited after each file gives the bar time
      // to be drawn.
      progress.Report(static_cast<float>(i + 1) / static_cast<float>(count));
      co_await NextFrame();
    }
  }
};

// Loads one shelf after the other.
struct LoadingPage : DataContext {
  void OnWake() override { Context = model; }
  void OnStart() override {
    Object().GetBelow<painting::IPictureCompletionProgressHelper>()->Initialize();
    for (IInitializable* shelf : {(IInitializable*)&sprites, (IInitializable*)&sounds, (IInitializable*)&views})
      all.Add(*shelf);
    // Attached before Initialize, so that the first report reaches the model too.
    all.OnProgressUpdated.Always([model = model](float part) { model->Progress = part; });
    Detach(all.Initialize());
  }

private:
  std::shared_ptr<LoadingModel> model = std::make_shared<LoadingModel>();
  Shelf<Sprite> sprites{"sprite"};
  Shelf<Sound> sounds{"sound"};
  Shelf<Template> views{"view"};
  Initializer all;
};
REFLECT(LoadingPage, DataContext)

}  // namespace
}  // namespace gallery
