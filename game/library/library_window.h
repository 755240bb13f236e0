#pragma once
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/lineup.h"
#include "game/model/economy/resources.h"
#include "game/ui/elements/mvvm_element.h"
#include "game/ui/elements/mvvm_window.h"

namespace library {

enum class PinePageType { Unknown = -1, Thematic = 0, Premium = 1, Event = 2, Daily = 6 };  // reports have the numbers

// Something small at the foot of the library, on every page. One line adds it: LIBRARY_COMPONENT(LeagueComponent)
struct PineComponent : Context, IPageContext {
  using IPageContext::IPageContext;
};

// Whatever window the library is: it goes when a picture covers it.
Subscription MakeRoomForPictures(ui::Window& window);

class PineWindowLogic;

// The picture library: one page at a time fills it. A feature adds a page, with the view UI/PineWindow/TabItem/
// TabItemDaily for its tab, by one line: LIBRARY_PAGE(Daily, PineDailyPageModel)
// One that isn't for everybody has a static bool IsTabEnabled().
class PineWindowModel : public ui::MvvmWindow<PineWindowLogic> {
public:
  VariableContext<model::ResourcesData> Resources;
  Collection<PineComponent> Components;

  PineWindowModel();
  void GoToPage(PinePageType type);                                                  // as its tab does
  void SetCurrentPage(PinePageType type, std::unique_ptr<ui::IWindowElement> page);  // once its view is ready

protected:
  void OnActivated() override;  // with a page already, when it was opened for one

private:
  Subscription screens = MakeRoomForPictures(*this);
};

// Opens a page in a window that is about to be shown, such as the one from which a picture was chosen. Older looks
// have pages of their own: for them it names the page, and the pack or the set that lies open there.
struct PineConfigurator : std::function<void(PineWindowModel& window)> {
  PinePageType Page = PinePageType::Thematic;
  std::string Id;

  PineConfigurator() = default;
  using function::function;
  PineConfigurator(PinePageType page, std::string id, function open)
      : function(std::move(open)), Page(page), Id(std::move(id)) {}
};
void ShowLibrary(PineConfigurator configurator = {});
// In the one that is open, once the card that was tapped is done with it.
void GoToLibraryPage(PineConfigurator page);
// Older looks, as content may want them: the first that answers true has opened its own.
inline foundation::Lineup<bool (*)(const PineConfigurator& place)> olderLibraries;

void MakeLibraryComponents(Collection<PineComponent>& components);

namespace detail {
struct ListedPage {
  PinePageType type;
  std::unique_ptr<ui::IWindowElement> (*make)();
  bool (*isTabEnabled)();
};
template <class T>
bool IsTabEnabled() {
  if constexpr (requires { T::IsTabEnabled(); }) return T::IsTabEnabled();
  return true;
}
using MakeComponent = std::shared_ptr<PineComponent> (*)();
bool AddPage(const char* name, const ListedPage& page, foundation::Place place = {});
bool AddComponent(const char* name, MakeComponent make, foundation::Place place = {});
}  // namespace detail

}  // namespace library

#define OLDER_LIBRARY(...) \
  [[maybe_unused]] static const bool ENGINE_JOIN(added, __COUNTER__) = ::library::olderLibraries.Add(__VA_ARGS__);

#define LIBRARY_PAGE(Type, T, ...)                                                                                     \
  [[maybe_unused]] static const bool ENGINE_JOIN(libraryPage, __COUNTER__) = ::library::detail::AddPage(               \
      #Type,                                                                                                           \
      {::library::PinePageType::Type, []() -> std::unique_ptr<::ui::IWindowElement> { return std::make_unique<T>(); }, \
       ::library::detail::IsTabEnabled<T>} __VA_OPT__(, ) __VA_ARGS__);

#define LIBRARY_COMPONENT(T, ...)                                                             \
  [[maybe_unused]] static const bool ENGINE_JOIN(libraryComponent, __COUNTER__) =             \
      ::library::detail::AddComponent(#T, []() -> std::shared_ptr<::library::PineComponent> { \
        return std::shared_ptr<T>(::engine::Create<T>());                                     \
      } __VA_OPT__(, ) __VA_ARGS__);
