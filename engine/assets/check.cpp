/*
 * Looks through the content for mistakes that would otherwise show only in play, and logs them to
 * the console as errors. Records, definitions and labels are checked by themselves. Then the text
 * styles and the keys of the words are gathered, because the views are compared with them. At last
 * each view is built from its template, and its components are searched for names that lead to
 * nothing: styles, clips, states, textures, other views and texts.
 */
#include "engine/assets/check.h"

#include <set>

#include "engine/assets/needs.h"
#include "engine/core/json.h"
#include "engine/motion/animator.h"
#include "engine/motion/timeline.h"
#include "engine/ui/text.h"

namespace engine {
namespace {

using Names = std::set<std::string, std::less<>>;

// ---- records ----

// Members that no field takes are misspelt. Reading skips them.
void CheckMembers(const Json& json, const ValueType& type, const std::string& where) {
  // Goes down by type and JSON together, and where grows with it, as in "file: Title.Color". Where
  // the JSON is no object, nothing is said here.
  if (auto* info = type.kind == ValueType::Record ? type.Info() : nullptr; info && json.is_object())
    for (auto& [name, member] : json.get_object()) {
      if (auto* field = info->FindField(name)) CheckMembers(member, *field->type, where + "." + std::string(name));
      else Console::Error(where + ": " + std::string(info->name) + " has no field " + std::string(name));
    }
  if (type.kind == ValueType::List && json.is_array())
    for (auto& item : json.get_array()) CheckMembers(item, *static_cast<const ListType&>(type).item, where);
}

// Returns the names that views may use. Without the file there are none, and then the style of any
// Text is reported.
Names CheckStyles() {
  static constexpr std::string_view kinds[] = {"record"};
  Names names;
  auto file = Catalogue::Find(kinds, "Styles/text");
  if (!file) return names;
  Json json = ParseJson(file->Read());
  auto* styles = FindMember(json, "Styles");
  if (!styles || !styles->is_object()) {
    Console::Error(file->path + ": there are no styles");
    return names;
  }
  for (auto& [name, style] : styles->get_object()) {
    // Noted before its checks, so that a style with faults isn't also reported as missing by the
    // views that use it.
    names.emplace(name);
    auto where = file->path + ": " + std::string(name);
    CheckMembers(style, valueType<TextStyle>, where);
    static constexpr std::string_view fonts[] = {"font"};
    if (auto font = ReadMember<std::string>(style, "Font"); !font.empty() && !Catalogue::Find(fonts, font))
      Console::Error(where + ": there is no font " + font);
  }
  return names;
}

// ---- texts ----

// The keys of all tables of words, and what they begin with: "ui." in "ui.common.buy".
struct Words {
  Names keys, beginnings;

  // Takes what stands before the first comma of a line, from the second line on.
  // "ui.common.buy,Kaufen" gives the key "ui.common.buy" and the beginning "ui.".
  Words() {
    for (auto& file : Catalogue::OfKind("words")) {
      std::string text = file.Read();
      for (std::size_t at = text.find('\n'); at != text.npos && ++at < text.size(); at = text.find('\n', at)) {
        auto key = text.substr(at, text.find_first_of(",\n", at) - at);
        auto dot = key.find('.');
        if (dot == key.npos || key.find_first_of(" \"") != key.npos) continue;  // the middle of a longer text
        beginnings.insert(key.substr(0, dot + 1));
        keys.insert(std::move(key));
      }
    }
  }
  bool IsMissing(std::string_view text) const {
    // Guesses whether a text is meant as a key. With "ui.common.buy" known, "ui.common.byu" is
    // missing, while "notes.txt" passes unless some key begins with "notes.". The test for a dot
    // comes first, so back() has something to read.
    auto dot = text.find('.');
    return dot != text.npos && text.find_first_of(" {}%") == text.npos && text.back() != '.' &&
           beginnings.contains(text.substr(0, dot + 1)) && !keys.contains(text);
  }
};

// ---- views ----

// All texts of a value, with the names of their fields.
template <class Call>
void EachText(const ValueType& type, void* value, std::string_view name, const Call& call) {
  if (type.kind == ValueType::Text) {
    call(name, *static_cast<const std::string*>(value));
  } else if (type.kind == ValueType::Record && type.Info()) {
    // Texts inside a record go by the names of its own fields, so a Texture deep inside is still
    // known as one.
    for (auto& field : type.Info()->fields) EachText(*field.type, field.In(value), field.name, call);
  } else if (type.kind == ValueType::List) {
    // Items have no names, so they go by that of the list.
    auto& list = static_cast<const ListType&>(type);
    for (std::size_t i = 0; i < list.Count(value); ++i) EachText(*list.item, list.At(value, i), name, call);
  }
}

// Made for one view. It only refers to the styles, words and notes, which must outlive it.
struct ViewCheck {
  const Names& styles;
  const Words& words;
  const TemplateNotes& notes;

  void Report(const Component& component, const std::string& what) const {
    // The place noted while the template was parsed, or else the path of the object in the tree.
    auto place = notes.Places.find(&component);
    Console::Error((place == notes.Places.end() ? component.Object().Path() : place->second) + ": " + what);
  }

  void Check(Component& component) const {
    if (auto* text = dynamic_cast<Text*>(&component); text && !styles.contains(text->Style))
      Report(component, "there is no text style " + text->Style);
    if (auto* player = dynamic_cast<ClipPlayer*>(&component)) {
      // The player goes along, so that a fault in a clip is reported at its place and targets are
      // sought from its object.
      for (auto& clip : player->Clips) Check(component, clip);
      if (!player->Default.empty()) RequireName(component, player->Clips, player->Default, "clip");
    }
    if (auto* player = dynamic_cast<TimelinePlayer*>(&component)) Check(component, player->Clip);
    if (auto* animator = dynamic_cast<Animator*>(&component)) Check(*animator);

    // The type of the actual component, not of the base, so that the fields of the derived class
    // are seen.
    auto* type = FindType(typeid(component));
    // Fields are reached from the start of the whole object, which dynamic_cast to void gives; the
    // Component part need not lie there.
    for (auto& field : type->fields)
      EachText(*field.type, field.In(dynamic_cast<void*>(&component)), field.name,
               [&](std::string_view name, const std::string& text) {
                 static constexpr std::string_view views[] = {"view"}, textures[] = {"texture"};
                 // Empty means that nothing is set, which is no mistake.
                 if (text.empty()) return;
                 // What a text should lead to is told from the name of its field alone: any that
                 // ends with "Template" must name a view.
                 if (name.ends_with("Template") && !Catalogue::Find(views, text))
                   Report(component, std::string(name) + ": there is no view " + text);
                 if (name == "Texture" && !Catalogue::Find(textures, text))
                   Report(component, "there is no texture " + text);
                 if (words.IsMissing(text)) Report(component, std::string(name) + ": there is no text " + text);
               });
  }

  // Serves whatever has a Name, here clips and states.
  template <class T>
  void RequireName(Component& component, const std::vector<T>& all, const std::string& name, const char* kind) const {
    if (std::ranges::find(all, name, &T::Name) == all.end())
      Report(component, std::string("there is no ") + kind + " " + name);
  }

  void Check(Component& component, const Clip& clip) const {
    Node& root = component.Object();
    // Wraps a single track or event, so that one fault doesn't hide those after it.
    auto attempt = [&](const auto& what) {
      try {
        what();
      } catch (const std::exception& error) {
        Report(component, "clip " + clip.Name + ": " + error.what());
      }
    };
    for (auto& track : clip.Tracks)
      attempt([&] {
        Node* target = root.Find(track.Target);
        if (!target) throw std::runtime_error("there is no object \"" + track.Target + "\"");
        // The result is dropped: it is called for the error it throws when the field doesn't fit.
        detail::Number(*target, track.Field);
      });
    // Parsed for its errors alone, like the field above.
    for (auto& event : clip.Events) attempt([&] { ParseCallbacks(event.Call, root); });
  }

  void Check(Animator& animator) const {
    for (auto& clip : animator.Clips) Check(animator, clip);
    static constexpr std::string_view clips[] = {"clip"};  // that all people share
    // A clip may be shared or the animator's own. "Walk" is sought as "Clips/Walk" first, then
    // among its clips.
    for (auto& state : animator.States)
      if (!state.Clip.empty() && !Catalogue::Find(clips, "Clips/" + state.Clip))
        RequireName(animator, animator.Clips, state.Clip, "clip");
    for (auto& transition : animator.Transitions)
      for (auto* name : {&transition.From, &transition.To})
        if (!name->empty()) RequireName(animator, animator.States, *name, "state");
    if (!animator.Start.empty()) RequireName(animator, animator.States, animator.Start, "state");
  }
};

}  // namespace

// A caller can add checks of its own with more, which gets the tree and the notes of a view after
// the checks here.
void CheckContent(const std::function<void(Node&, const TemplateNotes&)>& more) {
  for (auto kind : {"record", "definition"})
    for (auto& file : Catalogue::OfKind(kind)) try {
        // Only whether it parses counts here. The try is inside the loop, so a broken file doesn't
        // keep the next from being checked.
        ParseJson(file.Read());
      } catch (const std::exception& error) {
        Console::Error(file.path + ": " + error.what());
      }
  for (auto& file : Catalogue::OfKind("label"))
    for (auto& name : NamesIn(file.Read()))
      if (FilesOf(name).empty() && Catalogue::Files(name).empty())
        Console::Error(file.path + ": there is no content " + name);
  Names styles = CheckStyles();
  Words words;
  for (auto& file : Catalogue::OfKind("view")) {
    // New for each view, since the places in it are found by the addresses of components, which
    // last no longer than their tree.
    TemplateNotes notes;
    auto root = ParseTemplate(file.Read(), file.path, &notes);
    if (!root) continue;
    ViewCheck check{styles, words, notes};
    root->EachBelow(
        [&](Node& node) {
          for (auto& component : node.Components()) check.Check(*component);
        },
        true);
    if (more) more(*root, notes);
  }
}

}  // namespace engine
