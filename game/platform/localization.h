#pragma once
#include <array>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/event.h"

namespace platform {

// In the order of saved and shared numbers; the names head the columns of the tables.
enum class Language {
  English,
  Russian,
  ChineseTraditional,
  ChineseSimplified,
  Japanese,
  German,
  French,
  PortugueseBrazilian,
  Spanish,
  SpanishLatin,
  Italian,
  Korean
};
constexpr int LanguageCount = 12;

std::string GetCountryCode(Language language);  // in addresses of our web pages: "jp"
std::string GetScript(Language language);       // for Text::Language: "zh-Hans"
// For a device set to "pt", "pt_BR".
Language LanguageOfDevice(std::string_view language, std::string_view locale);

struct LocalizationData {
  std::string Key;
  std::array<std::optional<std::string>, LanguageCount> Translations;  // by language
};

// All texts of the game, in the language of the player. The first table decides which languages there are.
class LocalizationService {
public:
  engine::Event<> OnCurrentLanguageChanged, OnLocalizationUpdated;

  // The words below content/words.
  void Load();
  // A table as text: a column of keys, one for each language. Throws for a table with a mistake, and takes nothing.
  void AddLocalizations(std::string_view csv);

  const std::vector<Language>& SupportedLanguages() const { return languages; }
  Language CurrentLanguage() const { return current; }
  void SetLanguage(Language language);  // throws for one that has no words
  void Choose(Language language);       // the player does, also for the next start
  void Keep() const;                    // the present one is the player's choice
  void RestoreLanguage();               // the one chosen last, else that of the device

  // The key itself when nobody knows it; nothing when it is known, but not in this language.
  std::string Localize(const std::string& key) const;
  const LocalizationData* GetLocalization(const std::string& key) const;

private:
  std::unordered_map<std::string, LocalizationData> localizations;
  std::vector<Language> languages;
  Language current = Language::English;
};

// By the service; the key while there is none.
std::string Localize(const std::string& key);

// How a remaining time is written: d, h, m and s with their letters, or parted by colons.
enum class TimeFormat { DHs_HHMMSSc = 0, DHMMs_HHMMSSc = 1, HHMMc_MMSSc = 2, HHMMs_MMSSs = 3 };
std::string LocalizeDuration(std::int64_t seconds, TimeFormat format);

}  // namespace platform
