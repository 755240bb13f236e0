#include "game/platform/localization.h"

#include "engine/assets/catalogue.h"
#include "engine/core/format.h"
#include "game/foundation/container.h"
#include "game/foundation/csv.h"

namespace platform {

REFLECT_ENUM(Language, English, Russian, ChineseTraditional, ChineseSimplified, Japanese, German, French,
             PortugueseBrazilian, Spanish, SpanishLatin, Italian, Korean)
REFLECT_ENUM(TimeFormat, DHs_HHMMSSc, DHMMs_HHMMSSc, HHMMc_MMSSc, HHMMs_MMSSs)

namespace {

Language ParseLanguage(std::string_view cell) {
  auto first = cell.find_first_not_of(' '), last = cell.find_last_not_of(' ');
  std::string name(first == cell.npos ? "" : cell.substr(first, last - first + 1));
  if (auto value = EnumValueOf(typeid(Language), name); value && EnumName(static_cast<Language>(*value)) == name)
    return static_cast<Language>(*value);
  throw std::runtime_error("Неизвестный язык " + std::string(cell));
}

// Which of the forms in {0:plural:…} a count takes. Languages with one form take the last, so that a text that nobody
// has translated yet is right for most counts.
int PluralForm(Language language, double count) {
  switch (language) {
    case Language::ChineseTraditional:
    case Language::ChineseSimplified:
    case Language::Japanese:
    case Language::Korean: return 2;
    case Language::French:
    case Language::PortugueseBrazilian: return std::abs(count) < 2 ? 0 : 1;
    case Language::Russian: {
      double whole = std::abs(count);
      if (whole != std::floor(whole)) return 1;
      int tens = static_cast<int>(std::fmod(whole, 100)), ones = tens % 10;
      if (ones == 1 && tens != 11) return 0;
      return ones >= 2 && ones <= 4 && (tens < 12 || tens > 14) ? 1 : 2;
    }
    default: return count == 1 ? 0 : 1;
  }
}
Language pluralLanguage = Language::English;

}  // namespace

void LocalizationService::Load() {
  auto files = Catalogue::Files("Localization");
  if (files.empty()) throw std::runtime_error("No assets in Localization");
  for (auto& file : files) AddLocalizations(file.Read());
}

void LocalizationService::AddLocalizations(std::string_view csv) {
  auto rows = ParseCsv(csv);
  if (rows.empty()) return;
  std::vector<Language> columns;
  for (std::size_t i = 1; i < rows[0].size(); ++i) {
    columns.push_back(ParseLanguage(rows[0][i]));
    if (std::ranges::count(columns, columns.back()) > 1) throw std::runtime_error("Two columns " + rows[0][i]);
  }
  std::unordered_map<std::string, LocalizationData> table;
  for (auto& row : std::span(rows).subspan(1)) {
    if (row[0].empty()) continue;
    if (row.size() <= columns.size()) throw std::runtime_error("Too few texts for " + row[0]);
    auto [entry, isNew] = table.try_emplace(row[0]);
    if (!isNew) {
      Console::Error("Duplicate key=" + row[0] + ", skipping");
      continue;
    }
    entry->second.Key = row[0];
    for (std::size_t i = 0; i < columns.size(); ++i)
      entry->second.Translations[static_cast<int>(columns[i])] = std::move(row[i + 1]);
  }
  for (auto& [key, entry] : table) localizations[key] = std::move(entry);
  if (languages.empty() && !columns.empty()) {
    languages = columns;
    SetLanguage(columns[0]);
  }
  OnLocalizationUpdated();
}

void LocalizationService::SetLanguage(Language language) {
  if (std::ranges::find(languages, language) == languages.end()) throw std::runtime_error("Unsuported language");
  current = pluralLanguage = language;
  pluralForm = [](double count) { return PluralForm(pluralLanguage, count); };
  OnCurrentLanguageChanged();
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
  auto unit = [](const char* name) { return "'" + Localize(std::string("ui.common.") + name + ".short") + "'"; };
  bool isHour = seconds >= 3600, isDay = seconds >= 86400;
  std::string pattern = "hh':'mm':'ss";
  if (format == TimeFormat::HHMMc_MMSSc) pattern = isHour ? "hh':'mm" : "mm':'ss";
  else if (format == TimeFormat::HHMMs_MMSSs)
    pattern = isHour ? "h" + unit("hours") + " mm" + unit("minutes") : "m" + unit("minutes") + " ss" + unit("seconds");
  else if (isDay)
    pattern = "d" + unit("days") + " h" + unit("hours") +
              (format == TimeFormat::DHMMs_HHMMSSc ? " mm" + unit("minutes") : "");
  return FormatDuration(seconds, pattern);
}

}  // namespace platform
