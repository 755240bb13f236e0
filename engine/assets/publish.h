#pragma once
#include <string>
#include <vector>

#include "engine/assets/file_list.h"

namespace engine {

// Writes content for a server (ContentServer). What lies there already stays, for those who play older versions.
FileList Publish(const std::string& content, const std::string& server);
// Only these files: all others are those of the installation.
FileList Publish(const std::string& content, const std::vector<std::string>& files, const std::string& server);

// Writes an installation that leaves the rest to that server: it brings all texts, and what the label "installation"
// and those of the first warm-up name, with all that it needs.
void Install(const std::string& content, FileList list, const std::string& target, const std::string& address);

}  // namespace engine
