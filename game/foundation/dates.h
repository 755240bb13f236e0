#pragma once
#include <cstdint>
#include <optional>
#include <string>

// Seconds as dates, by the patterns of strftime. They are read as they stand: for the wall clock, Time::ToLocal(utc).
namespace foundation {

inline constexpr const char* GeneralDate = "%-m/%-d/%Y %-I:%M:%S %p";  // 1/5/2026 9:05:31 PM

std::string FormatDate(std::int64_t seconds, const char* pattern);
std::optional<std::int64_t> ParseDate(const std::string& text,
                                      const char* pattern);  // only what FormatDate would write

}  // namespace foundation
