/*
 * Turns definition files into the filled sections of a GameDef. The constructor starts a job for
 * each file, and Load collects the documents, has them patched as JSON, fills the sections on
 * workers and then applies the patches that need filled objects. A failure in one file, patcher or
 * section is logged and the others go on. Merger lays a completing file over its section, and the
 * two Override functions change what is already loaded.
 */
#include "game/state/definitions/definitions.h"

#include "engine/assets/catalogue.h"
#include "engine/async/waits.h"
#include "engine/core/path.h"
#include "game/foundation/profile_sample.h"
#include "game/model/definition_patches.h"
#include "game/platform/localization.h"
#include "game/state/definitions/remote.h"

namespace state {

// The collection is const, but the document is not: patchers change it in place through this
// pointer. Ask again after SetValue, which puts a new document there.
Json* DefCollection::TryGetValue(std::string_view section) const {
  auto found = sections.find(section);
  return found == sections.end() ? nullptr : found->second.get();
}
void DefCollection::SetValue(std::string_view section, Json document) {
  sections[std::string(section)] = std::make_shared<Json>(std::move(document));
}

Definitions::Definitions() {
  // The job has its own copy of file and uses nothing of this object. What it throws comes out
  // where Load awaits the document.
  auto read = [this](std::string section, const model::SectionFiles* patch, const ContentFile& file) {
    files.emplace_back(std::move(section), patch, OnWorker([file] {
                         auto document = std::make_shared<Json>(ParseJsonToRead(file.Read()));
                         if (!document->is_object()) throw std::runtime_error("expected an object");
                         return document;
                       }));
  };
  // Whole sections go in before the files that complete them. Load keeps this order, so a section
  // is there when something is merged into it.
  for (auto& file : Catalogue::Files("defs")) read(std::string(file.Name()), nullptr, file);
  for (auto& patch : model::SectionFiles::All())
    for (auto& file : Catalogue::Files("defs/" + std::string(patch.Folder)))
      read(std::string(patch.Section), &patch, file);
}

// What is left of a section when the items that can't be read are taken out of its lists and maps.
static Json WithoutBroken(const ValueType& section, Json document) {
  // Fills an object of its own, so that trying an item leaves the definitions alone.
  auto isBroken = [](const ValueType& type, const Json& item) {
    try {
      FillValue(type, type.New().get(), item);
      return false;
    } catch (const std::exception&) {
      return true;
    }
  };
  auto* info = section.Info();
  for (auto& [name, value] : document.get_object()) {
    auto* field = info ? info->FindField({name.data(), name.size()}) : nullptr;
    if (!field) continue;
    // Only the outermost lists and maps are thinned out: a fault deep inside an item takes that
    // whole item with it.
    if (field->type->kind == ValueType::List && value.is_array()) {
      auto& type = *static_cast<const ListType&>(*field->type).item;
      auto& items = value.get_array();
      items.erase(std::ranges::remove_if(items, [&](auto& item) { return isBroken(type, item); }).begin(), items.end());
    } else if (field->type->kind == ValueType::Map && value.is_object()) {
      auto& type = *static_cast<const MapType&>(*field->type).item;
      JsonObject whole;
      for (auto& [key, item] : value.get_object())
        if (!isBroken(type, item)) whole[key] = item;
      value = std::move(whole);
    }
  }
  return document;
}

// Takes the document as it is first; only after a failure are the items tried singly, on a copy,
// and the same object filled again.
static void Fill(const model::GameDef::Section& section, const Json& document) {
  std::string name = section.type->name;
  try {
    ProfileSample time("[LoadDefs] " + name);
    FillValue(*section.type->value, section.object.get(), document);
  } catch (const std::exception& error) {
    Console::Error("[LoadDefs] We have problem with def " + name + " " + ShortName(*section.type->type) + ": " +
                   error.what());
    // A patcher may have set something else than an object, and WithoutBroken walks members.
    if (!document.is_object()) return;
    try {
      FillValue(*section.type->value, section.object.get(), WithoutBroken(*section.type->value, document));
    } catch (const std::exception&) {
      // It is not about an item.
    }
  }
}

Task<> Definitions::Load(model::GameDef& def) {
  DefCollection defs;
  for (auto& file : files) try {
      auto document = co_await file.document;
      if (file.patch) MakePatcher(*file.patch, document)(defs);  // all sections come before
      else defs.sections[file.section] = document;
    } catch (const std::exception& error) {
      Console::Error("[DefCollection] We have problem with parsing def " + file.section + ": " + error.what());
    }
  auto& remote = Get<RemoteConfigService>();
  // Patchers added during this wait still take part, since they are walked only afterwards.
  co_await remote.TryLoad();
  for (auto& [priority, patcher] : patchers) try {
      patcher(defs);
    } catch (...) {
      LogCurrentException("[LoadDefs]");
    }

  // Lets go of the documents held here, so that the pointer in the job below can be the last one
  // and the worker does the freeing.
  files.clear();
  std::vector<Completion<>> jobs;
  for (auto& section : def.All())
    if (auto found = defs.sections.find(section.type->name); found != defs.sections.end())
      jobs.push_back(OnWorker([section, document = std::move(found->second)]() mutable {
        Fill(section, *document);
        document.reset();  // here: it takes its time
      }));
  // The steps below change filled objects, so all jobs must be over before them.
  for (auto& job : jobs) co_await job;
  patchers.clear();
  remote.Patch(def);

  for (auto& patch : foundation::Get<model::PatchesDef>().Patches) try {
      if (patch) patch->Apply(def);
    } catch (...) {
      LogCurrentException("[LoadDefs]");
    }
}

// ---- files that complete a section ----

namespace {

std::string Join(const std::string& path, std::string_view name) {
  return path.empty() ? std::string(name) : path + "." + std::string(name);
}

// Keys are compared as texts: 7 is "7".
std::string KeyOf(const Json& item, std::string_view member) {
  // A missing key, null and an empty text all give "", which FindSame takes for no key.
  auto* key = FindMember(item, member);
  if (!key || key->is_null()) return "";
  return key->is_string() ? std::string(key->get_string()) : Write(*key);
}

// Lays one document over another. A path names members by dots and any item of a list by "Array",
// as in "Wardrobes.Array.Items"; Keys and Whole of the patch are compared with such paths.
class Merger {
public:
  explicit Merger(const model::SectionFiles& patch) : patch(patch) {}

  // Goes down through objects and lists only: a plain value outside of Whole changes nothing. An
  // object or list without a counterpart throws, and what was merged before that stays.
  void Merge(Json* target, const Json& from, const std::string& path) const {
    if (from.is_object()) {
      if (!target || !target->is_object()) throw std::runtime_error("there is no object " + path);
      auto& members = target->get_object();
      for (auto& [name, value] : from.get_object()) {
        auto inside = Join(path, {name.data(), name.size()});
        if (IsWhole(inside)) members[name] = value;
        else Merge(members.if_contains(name), value, inside);
      }
    } else if (from.is_array()) {
      if (!target || !target->is_array()) throw std::runtime_error("there is no list " + path);
      auto inside = Join(path, "Array");
      for (auto& item : from.get_array()) {
        // Searches the list as it is by now, so an item added by this same patch can be found
        // again.
        auto* same = FindSame(target->get_array(), item, path);
        if (!same) Add(target->get_array(), item);
        else if (IsWhole(inside)) *same = item;
        else Merge(same, item, inside);
      }
    }
  }

private:
  // Every path starts with an empty text, so without the first test an empty Whole would replace
  // everything.
  bool IsWhole(std::string_view path) const { return !patch.Whole.empty() && path.starts_with(patch.Whole); }
  // "$After" names the item behind which it belongs; without it, it comes last.
  static void Add(JsonArray& items, Json item) {
    auto at = items.end();
    // With a and c there, an item after "a" lands between them; a second one after "a" lands
    // directly behind a, before the first.
    if (auto* after = FindMember(item, "$After")) {
      auto id = KeyOf(item, "$After");
      auto before = std::ranges::find_if(items, [&](auto& other) { return KeyOf(other, "Id") == id; });
      if (before == items.end()) throw std::runtime_error("there is no " + Write(*after) + " to follow");
      at = before + 1;
      // Only now, because after points to this member and the message above still reads it.
      item.get_object().erase("$After");
    }
    items.insert(at, std::move(item));
  }
  // Null means that the item is to be added. So it is for a list without a key, and for an item
  // that lacks its key.
  Json* FindSame(JsonArray& items, const Json& like, std::string_view path) const {
    for (auto& key : patch.Keys) {
      if (key.List.empty() || key.List != path) continue;
      auto wanted = KeyOf(like, key.Member);
      if (wanted.empty()) return nullptr;
      for (auto& item : items)
        if (KeyOf(item, key.Member) == wanted) return &item;
    }
    return nullptr;
  }
  const model::SectionFiles& patch;
};

}  // namespace

// Shares the document but only refers to patch, which must outlive the patcher. It catches its own
// failures to log which section they belong to.
Patcher MakePatcher(const model::SectionFiles& patch, std::shared_ptr<const Json> document) {
  return [&patch, document](DefCollection& defs) {
    try {
      auto* section = defs.TryGetValue(patch.Section);
      if (!section) throw std::runtime_error("there is no such section");
      Merger(patch).Merge(section, *document, "");
    } catch (const std::exception& error) {
      Console::Error("[LoadDefs] A patch of " + std::string(patch.Section) + " failed: " + error.what());
    }
  };
}

// ---- members by path ----

void OverrideValue(model::GameDef& def, std::string_view path, std::string_view value) {
  // The path is followed and the value parsed before SetMember starts, so a fault in either leaves
  // def alone.
  SetMember(FindByPath({&valueType<model::GameDef>, &def}, path), ParseJson(value));
}

// Writes a table of two lines, the languages and the texts, and adds it like any other. The texts
// are copied, so later changes of newKey don't show under key.
void OverrideKey(const std::string& key, const std::string& newKey) {
  auto& service = Get<platform::LocalizationService>();
  for (auto& needed : {key, newKey})
    if (!service.GetLocalization(needed))
      throw std::runtime_error("[LocalizationPatcher] Не могу найти локализацию для ключа " + needed);
  auto quoted = [](std::string text) {
    // Doubles each quote and steps over both: a"b becomes "a""b".
    for (auto at = text.find('"'); at != text.npos; at = text.find('"', at + 2)) text.insert(at, 1, '"');
    return "\"" + text + "\"";
  };
  std::string languages = "Key", texts = quoted(key);
  // One loop extends both lines, which keeps each text under its language. A missing translation
  // becomes an empty text.
  for (auto language : service.SupportedLanguages()) {
    languages += "," + EnumName(language);
    texts += "," + quoted(service.GetLocalization(newKey)->Translations[static_cast<int>(language)].value_or(""));
  }
  service.AddLocalizations(languages + "\n" + texts + "\n");
}

}  // namespace state
