#pragma once
#include <string>

#include "engine/async/task.h"

// Content from the address in the setting "Servers.Content"; without one all of it is that of the installation, unless
// that brings only a part, and the address of the rest in its file server.txt.
namespace startup {

void OpenContent(const std::string& installed);
void OpenContentAnew();  // with what has come since
// True: newer content has come, and is open. It never takes long: what comes too late counts from the next start on.
Task<bool> UpdateContent();

}  // namespace startup
