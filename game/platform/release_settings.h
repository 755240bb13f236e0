#pragma once
#include <string>
#include <string_view>

namespace platform {

// What differs from release to release: where the game's servers and pages are, as "Servers.UserState" and
// "Links.Store", and the keys that they ask for. Whoever releases the game writes it into content/records/Release.json.
// A setting of that name on the device goes before it. Without either it is "": nobody is asked, and no page opens.
std::string ReleaseSetting(std::string_view name);

}  // namespace platform
