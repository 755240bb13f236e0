#pragma once
#include <filesystem>
#include <string>

namespace engine {

enum class HapticStrength { Light, Medium, Heavy };

// Facts about the machine and the program, and what the system does for us. For the window's see window.h.
struct Device {
  static const char* Version();  // both from the build
  static const char* ApplicationId();
  static std::string Id();  // random, kept in the settings

  static std::string Language();  // "en"
  static std::string Locale();    // "en_GB"

  struct Machine {
    std::string Name, Model, System, Cpu, Gpu;
    int Memory = 0, GpuMemory = 0;  // in megabytes; 0 when unknown
  };
  static Machine About();
  static double UsedMemory();  // by the program's own objects, in megabytes

  static bool OpenAddress(const std::string& url);          // http, https or mailto
  static bool OpenFile(const std::filesystem::path& file);  // one of ours, as the player would
  static std::string Clipboard();
  static void SetClipboard(const std::string& text);
  static void Haptic(HapticStrength strength);

  static int FrameRate();  // the one aimed at
  static void SetFrameRate(int framesPerSecond);

  static void Quit();  // ends the program after this frame
  static bool WantsToQuit();
};

}  // namespace engine
