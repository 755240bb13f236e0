/*
 * Opens windows for two commands of the test player: one shows a single window, the other goes
 * through many and puts their pictures on a sheet. Open takes a registered WindowExample where
 * there is one, and else constructs the class while WithExamples stands in for the service finder.
 * The second command checks a window in Russian, changes the language, and opens it again in the
 * others if Russian text stays. Faults are gathered and thrown at the end.
 */
#include <fstream>
#include <iostream>
#include <set>

#include "engine/assets/catalogue.h"
#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "engine/ui/text.h"
#include "game/platform/localization.h"
#include "game/play/loading_screen.h"
#include "game/ui/windows/window_examples.h"
#include "game/ui/windows/window_manager.h"
#include "tools/player/command.h"

namespace ui {
namespace {

// Doubles as a mark: if a window's path contains it, its constructor takes the path from outside,
// and Open leaves that window out.
const std::string Something = "Lanterns";
const Example<std::string> words([] { return Something; });
const Example<int> amount([] { return 12; });
const Example<bool> flag([] { return true; });
const Example<float> share([] { return .4f; });
const Example<Vec2> place([] { return Vec2{960, 540}; });
const Example<std::function<void()>> call([] { return [] {}; });
const Example<std::function<void(std::string)>> answer([] { return [](const std::string&) {}; });
const Example<std::function<bool(const std::string&)>> check([] { return [](const std::string&) { return true; }; });

// Constructors get examples where they ask for no service.
class WithExamples {
public:
  // The finder is shared beyond this class, so the destructor puts the old one back, also when a
  // window's constructor throws.
  WithExamples() { findService = Find; }
  WithExamples(const WithExamples&) = delete;
  ~WithExamples() { findService = own; }

private:
  static void* Find(const std::type_info& type, bool required) {
    static std::vector<std::shared_ptr<void>> made;  // windows may keep a reference
    static std::int64_t first = 0;
    // Eight zero bytes read as the value 0 whatever the size of the enum.
    if (!EnumValues(type).empty()) return &first;
    auto example = Examples::All().find(type);
    if (example == Examples::All().end()) return own(type, required);
    // The vector may move its pointers as it grows, but the objects that they own stay where they
    // are.
    return made.emplace_back(example->second()).get();
  }
  static inline ServiceFinder own = findService;
};

// Others stand on it, and it has no view of its own.
bool IsGround(const TypeInfo& type) {
  auto name = std::string(type.name);
  constexpr std::string_view Views[] = {"view"};
  return !TypesBelow(*type.type).empty() && !Catalogue::Find(Views, "UI/" + name + "/" + name);
}

// False for one whose view is named by whoever opens it, or by the classes below.
bool Open(const std::string& name) {
  auto example = WindowExample::All().find(name);
  if (example != WindowExample::All().end()) {
    example->second();
    return true;
  }
  auto* type = FindType<Window>(name);
  if (!type || !type->make) throw std::runtime_error("there is no window " + name);
  WithExamples examples;
  std::shared_ptr<Window> window(static_cast<Window*>(MakeAs(*type, typeid(Window))));
  if (window->Path().find(Something) != std::string::npos || (window->Path().empty() && IsGround(*type))) return false;
  Window::Open(window);
  return true;
}

// Answers whether one is still there.
bool CloseAll() {
  // Gathered first, so that Destroy can't disturb the loop over the children and the windows stay
  // alive meanwhile. One that is still hiding is found again on the next call, where
  // Window::Destroy does nothing more.
  std::vector<std::shared_ptr<Window>> open;
  for (auto& view : Get<WindowManager>().Parent().Children())
    if (auto* data = view->Get<ItemDataContext>())
      if (auto window = std::dynamic_pointer_cast<Window>(data->Context)) open.push_back(window);
  for (auto& window : open) window->Destroy();
  return !open.empty();
}

// Some texts are written when their window opens, and stay as they are.
bool IsRussianLeft() {
  return std::ranges::any_of(Scene::All<Text>(), [](auto* text) {
    return text->IsActive() && text->Value.find_first_of("\xD0\xD1") != std::string::npos;  // begin its letters
  });
}

const ::Command window("window CLASS", [](TestGame& game, ::Words& words) {
  Open(words.Rest());
  game.Advance(1);
});

// Small pictures of the screen, row by row.
class Sheet {
public:
  static constexpr int Columns = 8;
  const Int2 Cell;

  // As wide as the shape of the screen asks: 1920x1080 gives 480x270.
  explicit Sheet(Int2 screen) : Cell{270 * screen.x / screen.y, 270} {}
  void Add(TestGame& game) {
    RenderTexture picture(Cell);
    game.Draw(picture);
    cells.push_back(picture.Pixels());
  }
  void Write(const std::string& file) const {
    const std::size_t Line = Cell.x * 4;
    // Rounded up: 17 pictures in 8 columns give (17 + 7) / 8 = 3 rows.
    int rows = (static_cast<int>(cells.size()) + Columns - 1) / Columns;
    std::vector<std::uint8_t> all(Line * Columns * Cell.y * rows);
    for (std::size_t i = 0; i < cells.size(); ++i) {
      auto row = rows - 1 - i / Columns;  // lines go from the bottom up
      // With 3 rows, the picture with index 9 stands in row 1, column 1: its first line starts at
      // ((1 * 270 + 0) * 8 + 1) * Line.
      for (int y = 0; y < Cell.y; ++y)
        std::copy_n(&cells[i][y * Line], Line, &all[((row * Cell.y + y) * Columns + i % Columns) * Line]);
    }
    Texture sheet({Cell.x * Columns, Cell.y * rows}, Texture::Color, std::move(all));
    std::ofstream(file, std::ios::binary) << sheet.ToPng();
  }

private:
  std::vector<std::vector<std::uint8_t>> cells;
};

const ::Command all("windows FILE.png [PART]", [](TestGame& game, ::Words& words) {
  std::string file = words.Next(), part = words.Rest(), faults;
  std::set<std::string> names;
  for (auto* type : TypesBelow(typeid(Window)))
    if (type->space != "gallery") names.emplace(type->name);
  // An example without a function strikes out a class that the loop above has put in.
  for (auto& [name, open] : WindowExample::All())
    if (open) names.insert(name);
    else names.erase(name);

  Int2 size = Screen::Size();
  Sheet sheet(size);
  Screen::SetSize(sheet.Cell);
  const float frame = std::exchange(TestGame::FrameTime, .1f);  // nearly all the time goes into them
  auto& service = Get<platform::LocalizationService>();
  auto& curtains = Get<play::LoadingScreen>();
  auto others = service.SupportedLanguages();
  std::erase(others, platform::Language::Russian);
  std::ranges::reverse(others);  // English is last: the sheet shows it
  int number = 0;
  for (auto& name : names) {
    if (name.find(part) == name.npos) continue;
    auto open = [&](platform::Language language) {
      while (CloseAll()) game.Advance(.1);
      service.SetLanguage(language);
      if (!Open(name)) return false;
      do game.Advance(.1);
      while (curtains.State() != play::LoadingScreenState::Hidden || curtains.IsOpening());
      return true;
    };
    try {
      // Windows that Open leaves out get neither a picture nor a name in the output.
      if (!open(platform::Language::Russian)) continue;
      ::Command::All().at("languages").run(game, words);
      ::Command::All().at("fingers").run(game, words);
      service.SetLanguage(others.back());
      game.Advance(.1);
      // Texts that follow the language have changed by now. If Russian is left, the window is
      // opened anew in each of the others, ending with the one that the sheet shows.
      if (IsRussianLeft())
        for (auto language : others) {
          open(language);
          game.Advance(.5);
          ::Command::All().at("readable").run(game, words);
        }
    } catch (const std::exception& error) {
      faults += "\n" + name + ", " + EnumName(service.CurrentLanguage()) + ": " + error.what();
    }
    // Reached after a fault too, so pictures and printed names stay in step.
    sheet.Add(game);
    // Numbers 0, 1 and 8 get nothing, a comma and a new line: the names break where the rows of
    // the sheet do.
    std::cout << (number % Sheet::Columns ? ", " : number ? "\n" : "") << name;
    ++number;
  }
  while (CloseAll()) game.Advance(.1);
  service.SetLanguage(others.back());
  std::cout << "\n";
  TestGame::FrameTime = frame;
  Screen::SetSize(size);
  sheet.Write(file);
  // Thrown last, when the sheet is written and frame time and screen size are set back.
  if (!faults.empty())
    throw std::runtime_error("not all windows can be shown; for examples see game/ui/windows/window_examples.h:" +
                             faults);
});

}  // namespace
}  // namespace ui
