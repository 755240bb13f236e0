#pragma once
#include <functional>

#include "engine/assets/template.h"

namespace engine {

// Reads all content that is open and logs each fault, with file and line: what views name and nobody knows, be it a
// component, field, object, method, sprite, sound, style, view, text or number of a clip; and files that can't be read.
// `more` gets each view, to check what the engine knows nothing of.
void CheckContent(const std::function<void(Node& root, const TemplateNotes& notes)>& more = {});

}  // namespace engine
