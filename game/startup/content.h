#pragma once
#include <string>

#include "engine/async/task.h"

// Content from the address in the setting "Servers.Content"; without one all of it is that of the installation, unless
// that brings only a part, and the address of the rest in its file server.txt.
namespace startup {

void OpenContent(const std::string& installed);
void SetContentAside();  // what has come since: all is that of the installation …
void OpenContentAnew();  // … and with it again
// Nobody would get past a launch screen that doesn't come, or has no button: when newer content has none that leads on,
// all is that of the installation until UpdateContent.
Task<> CheckContent();
// True: newer content is open than before. It never takes long: what comes too late counts from the next start on.
Task<bool> UpdateContent();

}  // namespace startup
