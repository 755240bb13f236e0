#include "game/platform/localization.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

#include "engine/assets/template.h"
#include "engine/core/path.h"
#include "engine/core/testing.h"
#include "engine/device/files.h"
#include "engine/device/settings.h"
#include "engine/device/testing.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "game/foundation/container.h"
#include "game/foundation/csv.h"
#include "game/foundation/time_provider.h"
#include "game/model/economy/resources.h"
#include "game/model/economy/store_question.h"
#include "game/platform/developer_arguments.h"
#include "game/platform/localized_views.h"
#include "game/startup/game.h"
#include "game/state/account/state_choice.h"
#include "game/state/game_state_controller.h"
#include "game/testing.h"
#include "game/ui/windows/history_window_manager.h"

using namespace platform;

namespace {

// Testers are let in with the key "a".
struct Testers {
  std::string before = std::exchange(AppArgs::PasswordHash, "0cc175b9c0f1b6a831c399e269772661");
  ~Testers() {
    AppArgs::PasswordHash = before;
    AppArgs::Set("");
  }
};

std::vector<std::vector<std::string>> AllWords() {
  Catalogue::Open("build/content");
  std::vector<std::vector<std::string>> all;
  for (auto& file : Catalogue::Files("Localization"))
    for (auto& row : ParseCsv(file.Read())) all.push_back(row);
  return all;
}

// What must be the same in every language: values, variables and tags.
std::set<std::string> PartsOf(const std::string& text) {
  static const std::regex part(R"(\{\d+|%\w+%|\$\w+|</?\w+)");
  std::set<std::string> parts;
  for (std::sregex_iterator at(text.begin(), text.end(), part), end; at != end; ++at) parts.insert(at->str());
  return parts;
}

std::string ReadFile(const std::filesystem::path& path) {
  std::ifstream file(path);
  return {std::istreambuf_iterator<char>(file), {}};
}

}  // namespace

TEST(Words, AreThereInEveryLanguage) {
  std::set<std::string> keys, beginnings;
  for (auto& row : AllWords()) {
    if (row[0] == "Key") {
      EXPECT_EQ(row.size(), LanguageCount + 1u);
      continue;
    }
    EXPECT_TRUE(keys.insert(row[0]).second) << row[0] << " is there twice";
    beginnings.insert(row[0].substr(0, row[0].find('.')));
    for (std::size_t i = 1; i < row.size(); ++i) {
      EXPECT_NE(row[i], "") << row[0] << " in column " << i;
      EXPECT_EQ(PartsOf(row[i]), PartsOf(row[1])) << row[0] << ": " << row[i];
    }
  }

  // Each key that code or definitions ask for is there.
  const std::regex asked(R"re("((\w+)\.[\w./]*\w)"(?!:))re");  // not what a test group sets
  for (std::filesystem::path top : {"game", "content/definitions"})
    for (auto& file : std::filesystem::recursive_directory_iterator(top)) {
      auto path = file.path().string();
      if (!file.is_regular_file() || path.find("_test") != path.npos) continue;
      auto text = ReadFile(path);
      for (std::sregex_iterator at(text.begin(), text.end(), asked), end; at != end; ++at)
        EXPECT_TRUE(!beginnings.contains((*at)[2]) || keys.contains((*at)[1])) << path << " asks for " << (*at)[1];
    }
  for (auto& picture : std::filesystem::recursive_directory_iterator("content/pictures"))
    if (picture.path().extension() == ".svg") {
      auto id = std::filesystem::relative(picture.path(), "content/pictures").replace_extension().string();
      EXPECT_TRUE(keys.contains("level." + id + ".name")) << id << " has no title in content/words/Pictures.csv";
    }
}

// Views that players see hold keys, no words; and their words have room in every language.
TEST(Words, HaveRoomInAllViews) {
  TestGame game;
  auto& service = Get<LocalizationService>();
  auto hasWords = [](std::string text) {
    text = std::regex_replace(text, std::regex(R"(\{\d[^{}]*\}|<[^>]*>|…|×|−)"), "");
    return std::ranges::any_of(text, [](unsigned char c) { return std::isalpha(c) || c > 127; });
  };
  for (auto& file : Catalogue::OfKind("view")) {
    if (!file.key.starts_with("UI/")) continue;
    auto view = LoadNow<Template>(file.key);
    ASSERT_TRUE(view);
    Node& root = Instantiate(*view->Root, &startup::Game::Canvas());
    root.EachBelow([](Node& node) { node.SetActive(true); }, true);

    std::map<Text*, std::string> bound;
    for (auto* text : root.AllBelow<Text>()) {
      auto* localized = text->Get<LocalizeText>();
      auto& words = localized && !localized->Key.empty() ? localized->Key : text->Value;
      EXPECT_TRUE(service.GetLocalization(words) || !hasWords(words))
          << file.key << ": " << text->Object().Path() << " says \"" << words << "\" in every language";
      for (auto& component : text->Object().Components())
        if (TypeName(*component) == "TextBinding") {
          auto field = [&](const char* name) { return FindByPath(*component, name).value; };
          bool localizes = *static_cast<bool*>(field("LocalizeFormat")) || *static_cast<bool*>(field("LocalizeResult"));
          auto& format = *static_cast<std::string*>(field("Format"));
          EXPECT_TRUE(localizes || !hasWords(format)) << file.key << ": \"" << format << "\" in every language";
          if (service.GetLocalization(format)) bound[text] = format;
        }
    }
    for (auto language : service.SupportedLanguages()) {
      service.SetLanguage(language);
      for (auto& [text, format] : bound) text->Value = Localize(format);
      LayoutAll();
      for (auto* text : root.AllBelow<Text>())
        EXPECT_TRUE(text->IsReadable()) << file.key << ": " << EnumName(language) << ": " << text->Object().Path()
                                        << " \"" << text->Value << "\"";
    }
    root.DestroyNow();
  }
}

// What bindings write is only there in windows that are open.
TEST(Words, HaveRoomInOpenWindows) {
  TestGame game;
  game.Advance(1);
  auto& service = Get<LocalizationService>();
  auto save = Get<state::GameStateController>().Snapshot();
  std::function<void()> windows[] = {
      [] { Detach(model::AskInStoreWindow({.Sku = "gold_5", .Price = "1.234,99 R$"})); },
      [&] { ui::Make<state::ChooseGameStateWindow>(*save, *save)->SetActive(true); },
      [] { ui::Make<state::ConfirmChangeStateWindow>(state::StateOrigin::Local, "YES")->SetActive(true); },
      [] { Emit(state::StateProblem{.Type = state::StateProblemType::NotSaved}); },
      [] { Emit(state::StateProblem{.Type = state::StateProblemType::Unreadable}); },
      [] { Emit(state::StateProblem{.Type = state::StateProblemType::OtherFromFuture}); }};
  for (auto& open : windows) {
    open();
    game.Advance(.5);
    auto window = Get<ui::HistoryWindowManager>().GetCurrentWindow();
    ASSERT_TRUE(window);
    std::set<std::string> seen;
    for (auto language : service.SupportedLanguages()) {
      service.SetLanguage(language);
      game.Advance(.1);
      std::string all;
      for (auto* text : window->SceneObject()->AllBelow<Text>()) {
        all += text->Value;
        EXPECT_TRUE(text->IsReadable()) << EnumName(language) << ": " << text->Object().Path() << " \"" << text->Value
                                        << "\"";
      }
      seen.insert(all);
    }
    EXPECT_GE(seen.size(), 8u) << "it follows the language";
    window->Destroy();
    game.Advance(.5);
  }
}

TEST(Localization, BeginsWithTheLanguageOfThePlayer) {
  struct Case {
    std::string arguments, chosen, language;
  };
  Testers testers;
  TempFolder folder;
  Settings::Open(folder.path);
  setenv("LANG", "en_US.UTF-8", 1);
  for (auto& [arguments, chosen, language] : std::vector<Case>{{"", "", "English"},
                                                               {"", "Russian", "Russian"},
                                                               {"", "russian", "English"},  // no name of a language
                                                               {"", "German", "Russian"},   // it has no words
                                                               {"--language Russian", "English", "Russian"},
                                                               {"--language Klingon", "Russian", "English"}}) {
    AppArgs::Set("--password a " + arguments);
    Settings::SetText("Language", chosen);
    LocalizationService words;
    words.AddLocalizations("Key,Russian,English\na,А,A\n");
    words.RestoreLanguage();
    EXPECT_EQ(EnumName(words.CurrentLanguage()), language) << arguments << ", " << chosen;
  }
  Settings::Close();
}

TEST(Localization, KnowsTheLanguageOfADevice) {
  const std::tuple<const char*, const char*, Language> cases[] = {{"uk", "uk_UA", Language::Russian},
                                                                  {"zh", "zh_TW", Language::ChineseTraditional},
                                                                  {"zh", "zh", Language::ChineseSimplified},
                                                                  {"es", "es_MX", Language::Spanish},
                                                                  {"pt", "pt_BR", Language::PortugueseBrazilian},
                                                                  {"pt", "pt_PT", Language::English},
                                                                  {"fi", "fi_FI", Language::English}};
  for (auto& [language, locale, expected] : cases) EXPECT_EQ(LanguageOfDevice(language, locale), expected) << locale;
}

TEST(Localization, WritesHowLongSomethingTakes) {
  auto& words = Container::Register(std::make_shared<LocalizationService>());
  words.AddLocalizations(R"(Key,English
ui.common.days.short,d
ui.common.hours.short,h
ui.common.minutes.short,'m\
ui.common.seconds.short,s
)");
  using enum TimeFormat;
  const std::tuple<int, TimeFormat, const char*> cases[] = {
      {0, DHs_HHMMSSc, "00:00:00"},        {86399, DHs_HHMMSSc, "23:59:59"},
      {86400, DHs_HHMMSSc, "1d 0h"},       {191220, DHMMs_HHMMSSc, R"(2d 5h 07'm\)"},
      {3599, HHMMc_MMSSc, "59:59"},        {3600, HHMMc_MMSSc, "01:00"},
      {90000, HHMMs_MMSSs, R"(1h 00'm\)"}, {249, HHMMs_MMSSs, R"(4'm\ 09s)"}};
  for (auto& [seconds, format, text] : cases) EXPECT_EQ(LocalizeDuration(seconds, format), text) << seconds;
  Container::Clear();
}

TEST(Localization, ChangesWhatIsOnTheScreenAtOnce) {
  TestGame game;
  auto& service = Get<LocalizationService>();
  service.AddLocalizations("Key,English,German\ntea,Tea for {0},Tee für {0}\nleft,{0} left,Noch {0}\n");
  auto root = ParseTemplate(R"xml(<Object>
    <Object Name="Word"> <Text/> <LocalizeText Key="ui.common.buy" Format="({0})"/> </Object>
    <Object Name="None"> <Text Value="42"/> <LocalizeText/> </Object>
    <Object Name="Guest"> <Text/> <LocalizeParameterizedText Key="tea"> <Parameter>Odile</Parameter> </LocalizeParameterizedText> </Object>
    <Object Name="Sign"> <Image Sprite="Icons/star"/> <LocalizeImage> <Sprite Language="German" Sprite="Icons/gold"/> </LocalizeImage> </Object>
  </Object>)xml",
                            "page.xml");
  Node& page = Instantiate(*root, &startup::Game::Canvas());
  auto& countdown = *page.Add<LocalizedTimeToEventElement>();
  countdown.timeToEnd = Get<TimeProvider>().GetUtcTime() + 3;
  countdown.format = "left";
  countdown.localizeFormat = true;
  std::string left;
  countdown.Updated.Always([&](const std::string& text) { left = text; });
  countdown.ForceUpdate();
  auto shown = [&] {
    std::string all;
    for (auto* text : page.AllBelow<Text>()) all += text->Value + ", ";
    return all + left +
           (page.Find("Sign")->Get<Image>()->Sprite == LoadNow<Sprite>("Icons/gold") ? ", gold" : ", star");
  };
  EXPECT_EQ(shown(), "(Buy), 42, Tea for Odile, 00:00:03 left, star");
  service.SetLanguage(Language::German);
  EXPECT_EQ(shown(), "(Kaufen), 42, Tee für Odile, Noch 00:00:03, gold");
  service.SetLanguage(Language::French);  // without an image or words of its own
  EXPECT_EQ(shown(), "(Acheter), 42, , , gold");
  service.SetLanguage(Language::German);
  game.Advance(10);
  EXPECT_EQ(left, "Noch 00:00:00");
}

TEST(DeveloperArguments, CountOnlyWithTheRightKey) {
  Testers testers;
  EXPECT_EQ(AppArgs::Get("--language"), std::nullopt);
  auto value = [](const char* text, const char* name) {
    AppArgs::Set(text);
    return AppArgs::Get(name).value_or("none");
  };
  EXPECT_EQ(value("--password a\n--language de", "--language"), "de");
  EXPECT_EQ(value("--language de", "--language"), "none");
  EXPECT_EQ(value("--password b --language de", "--language"), "none");
  EXPECT_EQ(value("--password a --showCheats --language de", "--showCheats"), "--language");
  EXPECT_EQ(value("--password a --language  de", "--language"), "");
  EXPECT_EQ(value("--password a --language", "--language"), "none");
  EXPECT_EQ(value("--password a --language de --language fr", "--language"), "fr");
  EXPECT_EQ(value("--password a --showCheats TRUE", "--showCheats"), "TRUE");
  EXPECT_TRUE(AppArgs::GetBool("--showCheats"));
  EXPECT_FALSE(AppArgs::GetBool("--other"));
  AppArgs::PasswordHash = "";  // a build without a key
  EXPECT_EQ(value("--password  --language de", "--language"), "none");
}

TEST(DeveloperArguments, ChangeTheGameFromItsStart) {
  Testers testers;
  TempFolder folder;
  Files::Open(folder.path);
  Files::Write("commandLineArgs.txt",
               "--password a --language German --specificTime 2026-12-24/18:00:00 --statePath rich.json");
  Files::Write("rich.json", R"({"Version": 40, "Resources": {"Resources": [{"Type": 1, "Amount": 777}]}})");
  TestGame game({.Data = folder.path});
  game.Advance(1);
  EXPECT_EQ(Localize("ui.common.buy"), "Kaufen");
  EXPECT_NEAR(Get<TimeProvider>().GetUtcTime(), 1798135200, 5);
  EXPECT_EQ(Get<model::ResourcesController>().Get(model::ResourceType::Gold), 777);
}
