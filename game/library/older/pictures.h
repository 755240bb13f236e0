#pragma once
#include "game/library/older/library_window.h"
#include "game/library/owned/event_levels.h"
#include "game/library/packs/shelf.h"

// Pictures in the lists of the older looks.
namespace library {

struct LevelContent : Context {
  const model::LevelDef Def;
  const std::string Preview = Def.GetPreview(), Name = Def.GetName(), Size = EnumName(Def.GetSize());
  const int Quality = Def.Quality;
  const std::string Frame, Corners, CompletionPercentText;
  const bool IsCompleted;
  Property<bool> IsLocked, IsNew, IsSelected;
  Property<std::string> CostText, CostIcon;  // it can be bought alone
  Property<bool> ShowEffect;                 // it was
  Event<> Clicked, Replaced;

  enum State { Open, Completed, Locked };  // by it or by its grade it has its frame
  explicit LevelContent(const model::LevelDef& def, State state = Open);
  void OnClick() { Clicked(); }
  void OnReplaceButtonClick() { Replaced(); }
};

// What lies on a shelf: a pack, a strip, a set of won pictures. It is a card there, and opens as a list.
struct PictureSet {
  virtual ~PictureSet() = default;
  virtual std::string GetId() const = 0;
  virtual std::shared_ptr<PackCard> MakeCard() const = 0;
  virtual std::vector<model::LevelDef> GetLevels() const = 0;  // that are to be seen
  virtual bool IsAcquired(const std::string& levelId) const = 0;
  virtual bool IsCompleted(const std::string& levelId) const = 0;
  virtual bool IsNew(const std::string& levelId) const = 0;
  virtual void MarkAsSeen() const = 0;
  virtual void Open(const model::LevelDef& level) const = 0;                       // to paint it, or to buy the whole
  virtual const RewardedLevelAcquirePolicyDef* SoldBy() const { return nullptr; }  // one by one
};
using PictureSetPtr = std::shared_ptr<const PictureSet>;
PictureSetPtr MakeSet(PinePackPtr pack);
PictureSetPtr MakeSet(const RewardedLevelCategoryDef& won);
std::vector<PictureSetPtr> GetWonSets();  // the latest first

// Reports and states have the numbers.
enum class LevelSorting { None = -1, Incompleted, Completed, BigFirst, SmallFirst, NewFirst, OldFirst };

// Many pictures, and numbers to jump by: 1, 10, 20 … and the last one.
struct PictureList : Context {
  struct Number : Context {
    const int Value;
    Event<> Clicked;
    explicit Number(int value) : Value(value) {}
    void OnClick() { Clicked(); }
  };
  Collection<LevelContent> Levels;
  Collection<Number> Numbers;
  VariableContext<PackCard> Head;  // of the set that they belong to
  Property<bool> HasHead;
  Property<int> RowsAbove;  // 1 when there is a head, or numbers

  void Show(const std::vector<std::shared_ptr<LevelContent>>& levels);
  void Show(const PictureSetPtr& set, LevelSorting sorting, std::function<void()> goBack);

private:
  Task<> buying;
  Task<> Buy(PictureSetPtr set, std::shared_ptr<LevelContent> level);
};

struct PicturesPage : PinePage {
  const std::shared_ptr<PictureList> Pictures = std::make_shared<PictureList>();
  using PinePage::PinePage;
};

// A picture by lot. It flies into its set on the page of these.
std::shared_ptr<RandomEventLevelPanel> MakeEventOffer(PineWindow& window);

}  // namespace library
