/*
 * Tests the device's id, its facts and the opening of addresses, with settings in a temporary
 * folder and a script in place of the real xdg-open.
 */
#include "engine/device/device.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <fstream>

#include "engine/core/testing.h"
#include "engine/device/settings.h"
#include "engine/device/testing.h"

using namespace engine;

TEST(Devices, KeepTheirId) {
  TempFolder folder;
  Settings::Open(folder.path);
  auto id = Device::Id();
  // 32 hex digits and four hyphens.
  EXPECT_EQ(id.size(), 36u);
  Settings::Open(folder.path);
  EXPECT_EQ(Device::Id(), id);
  Settings::DeleteAll();
  EXPECT_NE(Device::Id(), id);
  Settings::Close();
}

TEST(Devices, KnowThemselves) {
  auto machine = Device::About();
  EXPECT_GT(machine.Memory, 100);
  EXPECT_FALSE(machine.System.empty() || machine.Name.empty());
  EXPECT_TRUE(Device::Locale().starts_with(Device::Language()));
  EXPECT_GE(Device::Language().size(), 2u);
}

TEST(Devices, OpenAddressesWithoutAShell) {
  TempFolder folder;
  auto program = folder.path / "xdg-open", seen = folder.path / "seen";
  // Notes the number of arguments and the first one, each with a | behind it. The move at the end
  // lets the file appear under its final name only when it is complete, as the loop below reads it
  // as soon as it exists.
  std::ofstream(program) << "#!/bin/sh\nprintf '%s|' \"$#\" \"$1\" > " << seen << "~; mv " << seen << "~ " << seen;
  std::filesystem::permissions(program, std::filesystem::perms::owner_all);
  std::string path = getenv("PATH");
  // The folder comes first, so the search through PATH finds the script before a real xdg-open.
  setenv("PATH", (folder.path.string() + ":" + path).c_str(), 1);

  for (auto bad : {"file:///etc/passwd", "javascript:alert(1)", "--help", "", "/bin/sh", "httpx://a"}) {
    ExpectLog("Only web and mail addresses");
    EXPECT_FALSE(Device::OpenAddress(bad)) << bad;
  }
  std::string url = "HTTPS://a.example/?q=$(touch " + (folder.path / "hacked").string() + ");`id`&b='\"";
  EXPECT_TRUE(Device::OpenAddress(url));
  // The script runs beside the test, which waits up to 1000 times 5 ms, or 5 seconds.
  for (int tries = 0; tries < 1000 && !std::filesystem::exists(seen); ++tries) usleep(5000);
  std::string text;
  std::getline(std::ifstream(seen), text);
  EXPECT_EQ(text, "1|" + url + "|");
  EXPECT_FALSE(std::filesystem::exists(folder.path / "hacked"));
  setenv("PATH", path.c_str(), 1);
}
