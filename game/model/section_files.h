#pragma once
#include <string_view>
#include <vector>

#include "engine/core/reflect.h"

// Files that complete a section, listed beside it:
//
//   SECTION_FILES(.Section = "Slots", .Folder = "slotitemdefs", .Keys = {{"Slots", "Id"}})
//
// Their objects are merged into those of the section, and the items of their lists are added to its lists: or merged
// into the item with the same key, where the list has one. Plain values change nothing, unless they lie in something
// that is replaced whole. {"$After": "Letters", …} puts an item behind the one with that Id.
namespace model {

struct SectionFiles {
  std::string_view Section;
  std::string_view Folder;  // below content/definitions: all files there are merged. None: only code does it
  struct Key {
    std::string_view List, Member;
  };
  Key Keys[2];
  std::string_view Whole;  // what begins so is replaced whole. Items of a list X lie in X.Array

  static std::vector<SectionFiles>& All() {
    static std::vector<SectionFiles> all;
    return all;
  }
  static bool Add(const SectionFiles& files) {
    All().push_back(files);
    return true;
  }
};

}  // namespace model

#define SECTION_FILES(...)                                             \
  [[maybe_unused]] static const bool ENGINE_JOIN(files, __COUNTER__) = \
      ::model::SectionFiles::Add(::model::SectionFiles{__VA_ARGS__});
