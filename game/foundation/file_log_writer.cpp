/*
 * Keeps the end of the log in memory and in a file. The constructor loads what an earlier run
 * left, then subscribes to the console; from there each important entry goes through Write, which
 * appends, trims and replaces the file. The mutex guards text, since entries and readers may come
 * from any thread.
 */
#include "game/foundation/file_log_writer.h"

#include <fstream>

#include "engine/core/text.h"
#include "engine/core/time.h"
#include "engine/device/files.h"
#include "game/foundation/dates.h"
#include "game/foundation/service.h"

namespace foundation {

SERVICE(FileLogWriter, [] {
  auto& folder = Files::Folder();
  // An empty folder stays empty, for joined with the name it would point into the working
  // directory.
  return std::make_shared<FileLogWriter>(folder.empty() ? folder : folder / "log.txt");
})

namespace {

constexpr int Most = 10'240;  // characters, of up to four bytes

// Whatever lies there, and however large: the log must not stop the start.
std::string ReadEnd(const std::filesystem::path& file, std::uintmax_t most) {
  std::error_code error;
  if (!std::filesystem::is_regular_file(file, error)) return {};
  auto size = std::filesystem::file_size(file, error);
  if (error) return {};
  std::string end(std::min(size, most), '\0');
  std::ifstream old(file, std::ios::binary);
  old.seekg(static_cast<std::streamoff>(size - end.size()));
  old.read(end.data(), static_cast<std::streamsize>(end.size()));
  end.resize(old.gcount());
  return end;
}

void KeepLast(std::string& text, int characters) {
  // Counts first bytes from the back: to keep one character of "aé", it passes the second byte of
  // é and cuts before its first.
  for (std::size_t at = text.size(); at-- > 0;)
    if ((text[at] & 0xC0) != 0x80 && --characters == 0) {  // all other bytes continue a character
      text.erase(0, at);
      return;
    }
}

}  // namespace

FileLogWriter::FileLogWriter(std::filesystem::path path) : file(std::move(path)) {
  text = RepairText(ReadEnd(file, Most * 4));
  KeepLast(text, Most);
  // Subscribed last, for an entry from another thread could otherwise be overwritten by the
  // loading above.
  entries = Console::Threaded([this](const LogEntry& entry) {
    if (entry.important) Write(entry);
  });
}

std::string FileLogWriter::Read() const {
  std::lock_guard lock(mutex);
  return text;
}

void FileLogWriter::Write(const LogEntry& entry) {
  std::string line = FormatDate(Time::ToLocal(Time::Utc()), GeneralDate) + ": " + entry.text + "\n";
  if (entry.type != LogType::Log) line += entry.stack;

  // Held through the file work too, as all threads share one unfinished file.
  std::lock_guard lock(mutex);
  text += RepairText(line);
  KeepLast(text, Most);
  if (file.empty()) return;
  // Not through Files: a failure there would be the next entry.
  auto unfinished = file;
  unfinished += "~";
  std::error_code error;
  // The old log stays whole until the new one is fully written; a failure leaves it in place.
  if (std::ofstream(unfinished, std::ios::binary) << text << std::flush)
    std::filesystem::rename(unfinished, file, error);
}

}  // namespace foundation
