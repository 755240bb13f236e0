/*
 * Gathers facts about the machine from SDL, system calls and the files of the Linux kernel, and
 * hands addresses and files to the desktop. OpenAddress and OpenFile each check their argument and
 * then share Start, which runs xdg-open as a process of its own. The frame rate and the wish to
 * quit are only kept here, for others to ask about.
 */
#include "engine/device/device.h"

#include <SDL.h>
#include <malloc.h>
#include <spawn.h>
#include <sys/utsname.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>
#include <fstream>
#include <thread>

#include "engine/core/codec.h"
#include "engine/core/console.h"
#include "engine/device/settings.h"
#include "engine/device/window.h"

namespace engine {
namespace {

int frameRate = 60;
bool quitting = false;

// The rest of the first line that begins so; the whole first line for an empty beginning.
std::string Line(const char* file, std::string_view beginning = {}) {
  // A file that can't be opened has no lines, so it ends in the empty answer as well.
  std::ifstream lines(file);
  for (std::string line; std::getline(lines, line);)
    if (line.starts_with(beginning)) return line.substr(beginning.size());
  return {};
}

// The program that the desktop has for it.
bool Start(std::string what) {
  char program[] = "xdg-open";
  // The text is passed on as one argument and no shell reads it, so quotes, blanks or $(...) in an
  // address stay plain characters.
  char* arguments[] = {program, what.data(), nullptr};
  pid_t child = 0;
  // The error is the result and not in errno. Success says only that the process was started, not
  // that anything was opened.
  if (int error = posix_spawnp(&child, program, nullptr, nullptr, arguments, environ)) {
    Console::Error(std::string("Can't open it: xdg-open: ") + std::strerror(error));
    return false;
  }
  // Someone has to wait for the child, or it would stay behind as a zombie; a thread does it so
  // that the caller goes on at once.
  std::thread([child] { waitpid(child, nullptr, 0); }).detach();  // it may last as long as the browser
  return true;
}

}  // namespace

const char* Device::Version() { return VERSION; }
const char* Device::ApplicationId() { return APPLICATION_ID; }

std::string Device::Id() {
  constexpr auto key = "Device.Id";
  if (auto known = Settings::GetText(key)) return *known;
  std::string id = NewGuid();
  Settings::SetText(key, id);
  return id;
}

std::string Device::Language() {
  auto locale = Locale();
  // Without an underscore find gives npos and the whole text stays: en_GB becomes en, de stays de.
  return locale.substr(0, locale.find('_'));
}
std::string Device::Locale() {
  std::unique_ptr<SDL_Locale, void (*)(void*)> preferred(SDL_GetPreferredLocales(), SDL_free);
  bool isKnown = preferred && preferred->language && std::strlen(preferred->language) >= 2;  // "C" is no language
  if (!isKnown) return "en_US";
  return preferred->country ? std::string(preferred->language) + "_" + preferred->country : preferred->language;
}

Device::Machine Device::About() {
  Machine machine;
  utsname system{};
  uname(&system);
  machine.Name = system.nodename;
  machine.Model = Line("/sys/class/dmi/id/product_name");
  machine.System = Line("/etc/os-release", "PRETTY_NAME=");
  std::erase(machine.System, '"');
  machine.System += std::string(" (") + system.sysname + " " + system.release + ")";
  machine.Cpu = Line("/proc/cpuinfo", "model name\t: ");
  machine.Gpu = Window::Renderer();
  // Pages times kilobytes per page, then megabytes: 4,000,000 pages of 4096 bytes are 16,000,000
  // KB, or 15625 MB.
  machine.Memory = static_cast<int>(sysconf(_SC_PHYS_PAGES) * (sysconf(_SC_PAGE_SIZE) >> 10) >> 10);
  // When the file is missing, atoll reads an empty text and gives 0, which stands for unknown.
  machine.GpuMemory =
      static_cast<int>(std::atoll(Line("/sys/class/drm/card0/device/mem_info_vram_total").c_str()) >> 20);
  return machine;
}

double Device::UsedMemory() {
  auto heap = mallinfo2();
  // Large blocks that malloc maps one by one are not in uordblks, so hblkhd is added.
  return static_cast<double>(heap.uordblks + heap.hblkhd) / (1 << 20);
}

bool Device::OpenAddress(const std::string& url) {
  auto startsWith = [&](std::string_view scheme) {
    return SDL_strncasecmp(url.c_str(), scheme.data(), scheme.size()) == 0;
  };
  // The scheme must be at the very beginning, in any case of letters, so a text like --help can't
  // reach xdg-open as an option.
  if (!startsWith("http://") && !startsWith("https://") && !startsWith("mailto:")) {
    Console::Warning("Only web and mail addresses are opened, not \"" + url.substr(0, url.find(':')) + ":\"");
    return false;
  }
  return Start(url);
}

bool Device::OpenFile(const std::filesystem::path& file) { return std::filesystem::exists(file) && Start(file); }

std::string Device::Clipboard() {
  std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), &SDL_free);
  return text ? text.get() : "";
}
void Device::SetClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

int Device::FrameRate() { return frameRate; }
void Device::SetFrameRate(int framesPerSecond) { frameRate = framesPerSecond; }

void Device::Quit() { quitting = true; }
bool Device::WantsToQuit() { return quitting; }

}  // namespace engine
