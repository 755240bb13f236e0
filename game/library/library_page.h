#pragma once
#include "game/library/level_element.h"
#include "game/ui/elements/recycable_cells_element.h"
#include "game/ui/windows/window.h"

// What all pages of the library share: tabs above, and cards that scroll past below them.
namespace library {

struct PinePageView : ui::ViewFacade {
  Ref<Node> Tabs, RecycableCells;
  Ref<ScrollView> Scroller;
  Ref<Node> Pools;    // one for each kind of card, by its name
  std::string Cards;  // their views, but for that name
};

class LibraryCards {
public:
  using Click = std::function<void(LevelElementModel& card)>;
  using MakeMode = std::function<std::shared_ptr<play::IGameMode>(const LevelElementModel& card)>;

  void Set(PinePageView& view, MakeMode makeMode);
  void Show(const std::vector<LevelDataExt>& levels,
            const std::function<std::shared_ptr<LevelElementModel>(const LevelDataExt&)>& create);
  void Destroy();

  std::shared_ptr<LevelElementModel> Create(const std::string& kind, const LevelDataExt& data, Click click);
  // One that opens a window before the picture.
  template <class Window, class... Args>
  std::shared_ptr<LevelElementModel> Create(const std::string& kind, const LevelDataExt& data, Args... args) {
    return Create(kind, data, Click([this, args...](LevelElementModel& card) {
                    ui::Make<Window>(makeMode(card), card.Data, args...)->SetActive(true);
                  }));
  }
  // Whatever the page: one that was begun goes on, one that is finished begins anew. Null for all others.
  std::shared_ptr<LevelElementModel> CreateKnown(const LevelDataExt& data);

private:
  MakeMode makeMode;
  std::map<std::string, ui::PoolModel> pools;
  ui::RecycableCellsElementModel cells;
};

// Each tab has a name, which ends the key of its word.
void NameTabs(const PinePageView& page, const std::vector<std::string>& names, const std::string& words);

// What the player has made of them.
void LoadProgress(std::vector<LevelDataExt>& levels);

}  // namespace library
