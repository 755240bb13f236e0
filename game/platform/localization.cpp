/*
 * Holds the game's words by key and gives them in the current language. Tables come in through
 * AddLocalizations; the first with language columns fixes which languages can be set, and sets its
 * first one. SetLanguage then switches plural forms, number signs and text layout together, and
 * tells the listeners last. RestoreLanguage belongs after loading, since it falls back on the
 * first of those languages and throws when there is none.
 */
#include "game/platform/localization.h"

#include "engine/assets/catalogue.h"
#include "engine/core/format.h"
#include "engine/core/number_signs.h"
#include "engine/device/device.h"
#include "engine/device/settings.h"
#include "engine/render/text_layout.h"
#include "game/foundation/container.h"
#include "game/foundation/csv.h"
#include "game/foundation/service.h"
#include "game/platform/developer_arguments.h"

namespace platform {

SERVICE(LocalizationService)

REFLECT_ENUM(Language, English, Russian, ChineseTraditional, ChineseSimplified, Japanese, German, French,
             PortugueseBrazilian, Spanish, SpanishLatin, Italian, Korean)
REFLECT_ENUM(TimeFormat, DHs_HHMMSSc, DHMMs_HHMMSSc, HHMMc_MMSSc, HHMMs_MMSSs)

namespace {

constexpr const char* Preference = "Language";

// By its exact name, with blanks around it.
std::optional<Language> FindLanguage(std::string_view text) {
  auto first = text.find_first_not_of(' '), last = text.find_last_not_of(' ');
  std::string name(first == text.npos ? "" : text.substr(first, last - first + 1));
  auto value = EnumValueOf(typeid(Language), name);
  // Comparing with the name again lets only the exact spelling through: "russian" is not found.
  if (!value || EnumName(static_cast<Language>(*value)) != name) return std::nullopt;
  return static_cast<Language>(*value);
}

Language ParseLanguage(std::string_view cell) {
  if (auto language = FindLanguage(cell)) return *language;
  throw std::runtime_error("Неизвестный язык " + std::string(cell));
}

struct Codes {
  const char *country, *script;
};
// The place in this table is the number of the Language: Japanese is 4 and finds {"jp", "ja"}.
// Whoever changes the enum has to change this order with it.
constexpr Codes AllCodes[LanguageCount] = {{"en", "en"}, {"ru", "ru"}, {"cn", "zh-Hant"}, {"cn", "zh-Hans"},
                                           {"jp", "ja"}, {"de", "de"}, {"fr", "fr"},      {"pt", "pt"},
                                           {"es", "es"}, {"es", "es"}, {"it", "it"},      {"kr", "ko"}};

// Which of the forms in {0:plural:…} a count takes. Languages with one form take the last, so that a text that nobody
// has translated yet is right for most counts.
int PluralForm(Language language, double count) {
  switch (language) {
    case Language::ChineseTraditional:
    case Language::ChineseSimplified:
    case Language::Japanese:
    case Language::Korean: return 2;
    case Language::French:
    // 0, 1 and 1.5 take the first form, 2 the second.
    case Language::PortugueseBrazilian: return std::abs(count) < 2 ? 0 : 1;
    case Language::Russian: {
      double whole = std::abs(count);
      // Fractions take the middle form: 1.5 gives 1.
      if (whole != std::floor(whole)) return 1;
      // The last two digits decide. 21 gives form 0, 22 form 1 and 25 form 2; 11 to 14 are
      // exceptions and give 2, as does 112. fmod comes before the cast, so that big counts still
      // fit an int.
      int tens = static_cast<int>(std::fmod(whole, 100)), ones = tens % 10;
      if (ones == 1 && tens != 11) return 0;
      return ones >= 2 && ones <= 4 && (tens < 12 || tens > 14) ? 1 : 2;
    }
    default: return count == 1 ? 0 : 1;
  }
}
// Stands outside the service because the lambda in SetLanguage captures nothing and reads the
// language from here.
Language pluralLanguage = Language::English;

}  // namespace

std::string GetCountryCode(Language language) { return AllCodes[static_cast<int>(language)].country; }
std::string GetScript(Language language) { return AllCodes[static_cast<int>(language)].script; }

Language LanguageOfDevice(std::string_view language, std::string_view locale) {
  static constexpr std::pair<std::string_view, Language> known[] = {
      {"en", Language::English},  {"ru", Language::Russian}, {"uk", Language::Russian},
      {"ja", Language::Japanese}, {"ko", Language::Korean},  {"de", Language::German},
      {"fr", Language::French},   {"it", Language::Italian}, {"es", Language::Spanish}};
  static constexpr std::string_view traditional[] = {"zh_TW", "zh_HK", "zh_MO"};
  for (auto& [code, found] : known)
    if (code == language) return found;
  if (language == "zh")
    return std::ranges::count(traditional, locale) ? Language::ChineseTraditional : Language::ChineseSimplified;
  // Portuguese counts only as "pt_BR"; "pt_PT" gets English, like every language not named above.
  return locale == "pt_BR" ? Language::PortugueseBrazilian : Language::English;
}

void LocalizationService::Load() {
  auto files = Catalogue::Files("Localization");
  if (files.empty()) throw std::runtime_error("No assets in Localization");
  for (auto& file : files) try {  // a fault in one of them must not cost the others their words
      AddLocalizations(file.Read());
    } catch (...) {
      LogCurrentException(file.path);
    }
}

// Everything is gathered in a local table first, and localizations is touched only after the last
// check, so a throw leaves the old words as they were.
void LocalizationService::AddLocalizations(std::string_view csv) {
  auto rows = ParseCsv(csv);
  if (rows.empty()) return;
  std::vector<Language> columns;
  for (std::size_t i = 1; i < rows[0].size(); ++i) {
    columns.push_back(ParseLanguage(rows[0][i]));
    // The column just added is counted too, so more than one means a repeat.
    if (std::ranges::count(columns, columns.back()) > 1) throw std::runtime_error("Two columns " + rows[0][i]);
  }
  std::unordered_map<std::string, LocalizationData> table;
  for (auto& row : std::span(rows).subspan(1)) {
    if (row[0].empty()) continue;
    // A row needs its key and one cell for each language: with two languages, at least three
    // cells. Further cells are ignored.
    if (row.size() <= columns.size()) throw std::runtime_error("Too few texts for " + row[0]);
    // Within one table the first row of a key wins; later ones are logged and dropped.
    auto [entry, isNew] = table.try_emplace(row[0]);
    if (!isNew) {
      Console::Error("Duplicate key=" + row[0] + ", skipping");
      continue;
    }
    entry->second.Key = row[0];
    for (std::size_t i = 0; i < columns.size(); ++i)
      entry->second.Translations[static_cast<int>(columns[i])] = std::move(row[i + 1]);
  }
  // Across tables the later one wins, and with its whole entry: a language that the new table
  // lacks loses its old text for that key.
  for (auto& [key, entry] : table) localizations[key] = std::move(entry);
  // Only the first table gets here. A later one may bring words in further languages, but
  // SetLanguage will still refuse those.
  if (languages.empty() && !columns.empty()) {
    languages = columns;
    SetLanguage(columns[0]);
  }
  OnLocalizationUpdated();
}

// 3,000.50, 3.000,50 or 3 000,50.
static NumberSigns SignsOf(Language language) {
  using enum Language;
  switch (language) {
    case German:
    case PortugueseBrazilian:
    case Spanish:
    case Italian: return {".", ","};
    case Russian:
    // The no-break space keeps a number from being split at the end of a line.
    case French: return {"\u00A0", ","};
    default: return {};
  }
}

void LocalizationService::SetLanguage(Language language) {
  // Checked before anything changes, so a refused language leaves the old one fully in force.
  if (std::ranges::find(languages, language) == languages.end()) throw std::runtime_error("Unsuported language");
  current = pluralLanguage = language;
  pluralForm = [](double count) { return PluralForm(pluralLanguage, count); };
  numberSigns = SignsOf(language);
  TextLayout::SetLanguage(GetScript(language));
  // Comes last, because listeners write their texts anew and need the new forms and signs for it.
  OnCurrentLanguageChanged();
}

void LocalizationService::Choose(Language language) {
  // Throws for a language without words, so that such a one is never kept.
  SetLanguage(language);
  Keep();
}
void LocalizationService::Keep() const { Settings::SetText(Preference, EnumName(current)); }

void LocalizationService::RestoreLanguage() {
  auto name = AppArgs::Get("--language").value_or("");
  if (name.empty()) name = Settings::GetText(Preference).value_or("");
  // The argument goes before the stored choice. A name that is no language leads to that of the
  // device, not back to the stored one: "--language Klingon" on an English device gives English
  // even if Russian was kept.
  auto language = FindLanguage(name).value_or(LanguageOfDevice(Device::Language(), Device::Locale()));
  // A known language without words here, such as German with only Russian and English loaded,
  // gives way to the first column.
  SetLanguage(std::ranges::count(languages, language) ? language : languages.at(0));
}

const LocalizationData* LocalizationService::GetLocalization(const std::string& key) const {
  auto found = localizations.find(key);
  return found == localizations.end() ? nullptr : &found->second;
}

std::string LocalizationService::Localize(const std::string& key) const {
  auto* entry = GetLocalization(key);
  return entry ? entry->Translations[static_cast<int>(current)].value_or("") : key;
}

std::string Localize(const std::string& key) {
  auto* service = Find<LocalizationService>();
  return service ? service->Localize(key) : key;
}

std::string LocalizeDuration(std::int64_t seconds, TimeFormat format) {
  // Units stand beside the pattern, not in it: a translation may hold whatever it likes.
  auto with = [&](const char* pattern, const char* unit) {
    return FormatDuration(seconds, pattern) + Localize(std::string("ui.common.") + unit + ".short");
  };
  bool isHour = seconds >= 3600, isDay = seconds >= 86400;
  switch (format) {
    // Under an hour it shows minutes and seconds, from then on hours and minutes: 3599 is "59:59",
    // 3600 is "01:00".
    case TimeFormat::HHMMc_MMSSc: return FormatDuration(seconds, isHour ? "hh':'mm" : "mm':'ss");
    case TimeFormat::HHMMs_MMSSs:
      return isHour ? with("h", "hours") + " " + with("mm", "minutes")
                    : with("m", "minutes") + " " + with("ss", "seconds");
    default: break;
  }
  if (!isDay) return FormatDuration(seconds, "hh':'mm':'ss");
  // 191220 seconds are 2 days, 5 hours and 7 minutes: "2d 5h", and with DHMMs_HHMMSSc also "07m".
  auto text = with("d", "days") + " " + with("h", "hours");
  return format == TimeFormat::DHMMs_HHMMSSc ? text + " " + with("mm", "minutes") : text;
}

}  // namespace platform
