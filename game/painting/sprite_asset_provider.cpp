/*
 * Hands out sprites by key, the player's own before the stock ones. A request tries the sprites in
 * memory, then the PNG file, then for a preview a new drawing, and last the stock assets. Own
 * sprites are held weakly in a map, and the latest few also strongly in a queue. Other code can
 * run during each wait, so the map is asked again after reading and drawing, and an image set
 * meanwhile wins.
 */
#include "game/painting/sprite_asset_provider.h"

#include "engine/async/worker.h"
#include "engine/device/files.h"
#include "game/foundation/service.h"
#include "game/painting/preview.h"
#include "game/state/file_wish.h"

namespace painting {

using state::FileWish;

SERVICE(SpriteAssetProvider)

namespace {

std::string PathOf(std::string resourceName) {
  // Slashes would make subfolders, but DeleteOldest lists just one folder.
  // "Previews/Fantasy/TeapotTown" becomes "Sprites/Previews_Fantasy_TeapotTown".
  std::ranges::replace(resourceName, '/', '_');
  return "Sprites/" + resourceName;
}

Asset<Sprite> Whole(std::shared_ptr<Texture> texture) {
  Rect all{0, 0, static_cast<float>(texture->Size().x), static_cast<float>(texture->Size().y)};
  return std::make_shared<Sprite>(std::move(texture), all);
}

std::shared_ptr<Texture> ReadImage(const std::string& path) {
  if (!Files::Exists(path)) return nullptr;
  auto png = Files::ReadBytes(path);
  return png ? Texture::FromImage({reinterpret_cast<const std::uint8_t*>(png->data()), png->size()}) : nullptr;
}

// After some years a thousand pictures are painted. Those that nobody has looked at for long are drawn anew when
// somebody does.
void DeleteOldest() {
  constexpr int Kept = 300;
  std::vector<std::pair<std::filesystem::file_time_type, std::string>> files;
  // With an error code, a file that vanishes after the listing doesn't throw; its time is then the
  // earliest possible, which sorts it to the end.
  std::error_code error;
  for (auto& name : Files::List("Sprites"))
    files.emplace_back(std::filesystem::last_write_time(Files::Folder() / "Sprites" / name, error), "Sprites/" + name);
  // Newest first, so those from index 300 on are the oldest. With 300 files or fewer, none goes.
  std::ranges::sort(files, std::greater());
  for (int i = Kept; i < std::ssize(files); ++i) FileWish(files[i].second).Delete();
}

}  // namespace

Asset<Sprite> SpriteAssetProvider::Known(const std::string& resourceName) const {
  auto known = spriteAssets.find(resourceName);
  // Null also when the key is in the map but its sprite has been released; GetSprite then reads
  // the file again.
  return known == spriteAssets.end() ? nullptr : known->second.lock();
}

Asset<Sprite> SpriteAssetProvider::Keep(const std::string& resourceName, std::shared_ptr<Texture> preview) {
  auto sprite = Whole(std::move(preview));
  spriteAssets[resourceName] = std::shared_ptr<Sprite>(sprite);
  latest.Enqueue(sprite);
  return sprite;
}

Task<Asset<Sprite>> SpriteAssetProvider::GetSprite(std::string resourceName) {
  if (auto known = Known(resourceName)) co_return known;
  if (IsOverridden(resourceName)) {
    // Reading and decoding happen on the worker, which gets its own copy of the path.
    auto image = co_await OnWorker([path = PathOf(resourceName)] { return ReadImage(path); });
    // It may have been exchanged meanwhile.
    if (auto known = Known(resourceName)) co_return known;
    if (image) co_return Keep(resourceName, image);
    RemoveOverride(resourceName);  // what can't be read is no picture
  }
  if (resourceName.starts_with(PreviewName(""))) {  // painted since, or so long ago that its preview has gone
    auto drawn = co_await DrawPainted(resourceName.substr(PreviewName("").size()));
    // An image that was set during the drawing is newer than this one and must not be replaced by
    // it.
    if (drawn && !IsOverridden(resourceName)) Override(resourceName, drawn);
    if (auto known = Known(resourceName)) co_return known;
  }
  co_return co_await GetSpriteNoOverride(std::move(resourceName));
}

Task<Asset<Sprite>> SpriteAssetProvider::GetSpriteNoOverride(std::string resourceName) {
  // Without an @, find gives npos, and erasing from there would throw; the minimum makes it the
  // length, which erases nothing.
  resourceName.erase(std::min(resourceName.find('@'), resourceName.size()));  // which of several alike
  if (auto sprite = co_await Load<Sprite>(resourceName)) co_return sprite;
  // Kept in a variable, because its status is needed after the wait to tell a failed load from
  // other empty results.
  auto load = Load<Texture>(resourceName);
  if (auto texture = co_await load) co_return Whole(texture);
  bool isPicture = load.Status() == AssetStatus::Failed && resourceName.starts_with(PreviewName(""));
  co_return isPicture ? co_await Load<Sprite>("Wait/sheet") : nullptr;  // it hasn't come
}

void SpriteAssetProvider::Override(const std::string& resourceName, std::shared_ptr<Texture> preview) {
  // The worker and the screen each get a texture of their own, so one can be encoded while the
  // other is given mipmaps.
  auto copy = [&] { return std::make_shared<Texture>(preview->Size(), Texture::Color, preview->Pixels()); };
  WriteOnWorker([file = FileWish(PathOf(resourceName)), written = copy()] {
    file.Write(written->ToPng());
    DeleteOldest();
  });
  auto shown = copy();
  shown->Mipmaps = 10;  // cards are much smaller
  Keep(resourceName, std::move(shown));
}

void SpriteAssetProvider::RemoveOverride(const std::string& resourceName) {
  FileWish(PathOf(resourceName)).Delete();
  spriteAssets.erase(resourceName);
}

bool SpriteAssetProvider::IsOverridden(const std::string& resourceName) const {
  // The map counts as well as the file, since a new image is known here before the worker has
  // written it.
  return spriteAssets.contains(resourceName) || Files::Exists(PathOf(resourceName));
}

}  // namespace painting
