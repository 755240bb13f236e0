/*
 * Fills a page's collection with the pictures of one category and keeps their flags in step with
 * what the player owns. ShowEventPictures adds the entries and ends in UpdateEventPictures, which
 * reads ownership and progress anew and may be called again by itself. A tap opens a found picture
 * in the start window, or hands a missing one to the caller's callback.
 */
#include "game/meta/events/event_pictures.h"

#include "game/library/owned/rewarded_levels.h"
#include "game/library/owned/start_game_window.h"
#include "game/painting/levels_progress.h"
#include "game/painting/preview.h"

namespace meta {

REFLECT(EventPicture, Context, Index, Id, Name, Picture, IsFound, IsNew, IsBegun, IsPainted, Percent, Cost, CanAcquire,
        OnClick)

static library::RewardedLevelsController& Owned() { return Get<library::RewardedLevelsController>(); }

// Id is what follows the last slash: "a/b/Dove" gives "Dove". Without a slash, npos + 1 wraps to 0
// and the whole id stays.
EventPicture::EventPicture(model::LevelDef def, int index)
    : Def(std::move(def)), Index(index), Id(Def.Id.substr(Def.Id.rfind('/') + 1)), Name(Def.GetName()) {}

// Takes the pointer by value, so the entry outlives the load even if the page drops it meanwhile.
static Task<> ShowPreview(std::shared_ptr<EventPicture> picture) {
  picture->Picture = co_await painting::LoadPreview(picture->Def);
}

static void Open(EventPicture& picture) {
  Owned().MarkLevelAsSeen(picture.Def.Id);
  picture.IsNew = false;
  auto mode = std::make_shared<library::OwnedPictureMode>(Owned(), picture.Def, library::PineConfigurator());
  play::LevelDataExt data{.Def = picture.Def, .InProgress = picture.IsBegun, .IsCompleted = picture.IsPainted};
  ui::Make<library::StartGameWindow>(std::move(mode), std::move(data))->SetActive(true);
}

void ShowEventPictures(Collection<EventPicture>& pictures, const std::string& categoryId,
                       const std::function<void(EventPicture&)>& missing) {
  auto* category = Owned().GetCategoryDef(categoryId);
  if (!category) throw std::out_of_range("There is no set of pictures " + categoryId);
  for (auto& level : category->Levels) {
    auto picture = std::make_shared<EventPicture>(level, pictures.Count());
    // A raw pointer, since a shared one would make the entry own itself through Click and never
    // go.
    picture->Click = [picture = picture.get(), missing] {
      if (picture->IsFound) Open(*picture);
      else if (missing) missing(*picture);
    };
    pictures.Add(std::move(picture));
  }
  UpdateEventPictures(pictures);
}

void UpdateEventPictures(const Collection<EventPicture>& pictures) {
  auto& progress = Get<painting::LevelsProgressController>();
  for (auto picture : pictures) {
    auto& id = picture->Def.Id;
    picture->IsFound = Owned().IsAcquired(id);
    picture->IsNew = Owned().IsNew(id);
    picture->IsPainted = Owned().IsCompleted(id);
    // Reads the IsFound set just above, so that line must come first.
    picture->IsBegun = picture->IsFound && progress.IsLevelInProgress(picture->Def);
    picture->Percent = progress.CompletionPercentText(picture->Def);
    if (picture->IsFound) Detach(ShowPreview(picture));
  }
}

}  // namespace meta
