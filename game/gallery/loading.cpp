#include "engine/async/waits.h"
#include "game/binding/binding.h"
#include "game/painting/picture_completion.h"

namespace gallery {
namespace {

struct LoadingModel : Context {
  Property<float> Progress;
};
REFLECT(LoadingModel, Context, Progress)

// Loads something for eight seconds.
struct LoadingPage : DataContext {
  void OnWake() override { Context = model; }
  void OnStart() override {
    Object().GetBelow<painting::IPictureCompletionProgressHelper>()->Initialize();
    Run(Load());
  }

private:
  std::shared_ptr<LoadingModel> model = std::make_shared<LoadingModel>();

  Task<> Load() {
    for (int step = 0; step <= 40; ++step, co_await Delay(.2)) model->Progress = static_cast<float>(step) / 40;
  }
};
REFLECT(LoadingPage, DataContext)

}  // namespace
}  // namespace gallery
