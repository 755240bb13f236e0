#include "game/foundation/file_log_writer.h"

#include <fstream>

#include "engine/core/text.h"
#include "engine/core/time.h"
#include "engine/device/files.h"
#include "game/foundation/dates.h"
#include "game/foundation/service.h"

namespace foundation {

SERVICE(FileLogWriter, [] { return std::make_shared<FileLogWriter>(Files::Folder() / "log.txt"); })
namespace {

void KeepLast(std::string& text, int characters) {
  for (std::size_t at = text.size(); at-- > 0;)
    if ((text[at] & 0xC0) != 0x80 && --characters == 0) {  // all other bytes continue a character
      text.erase(0, at);
      return;
    }
}

}  // namespace

FileLogWriter::FileLogWriter(std::filesystem::path path) : file(std::move(path)) {
  std::ifstream old(file, std::ios::binary);
  text = RepairText(std::string(std::istreambuf_iterator(old), {}));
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

  std::lock_guard lock(mutex);
  text += RepairText(line);
  KeepLast(text, 10'240);
  // Not through Files: a failure there would be the next entry.
  auto unfinished = file;
  unfinished += "~";
  std::error_code error;
  if (std::ofstream(unfinished, std::ios::binary) << text << std::flush)
    std::filesystem::rename(unfinished, file, error);
}

}  // namespace foundation
