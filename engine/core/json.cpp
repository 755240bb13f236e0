/*
 * Reads JSON text into a document tree, fills objects from such a tree, and writes trees or
 * objects as text. The Boost.JSON parser reports what it meets to Builder, which puts the values
 * on a stack. Filling and writing are recursive walks over type descriptions: FillAny and
 * Writer::Value choose by kind, and the functions for records, lists, maps, pointers and tables
 * call them again for what they hold. Failures are exceptions whose message has the path to the
 * spot. A fill that fails leaves the fields before that spot changed.
 */
#include "engine/core/json.h"

#include <boost/json/basic_parser_impl.hpp>
#include <boost/json/monotonic_resource.hpp>
#include <boost/json/value_stack.hpp>
#include <charconv>
#include <cmath>

#include "engine/core/format.h"
#include "engine/core/text.h"

namespace engine {
namespace {

// ---- text to document ----

constexpr std::size_t MostBytes = 64 << 20;
constexpr std::size_t MostDepth = 200;  // each level of objects takes room on the stack when it is read

// Builds the document. The library's own builder misreads the last digit of a fifth of all fractions.
struct Builder {
  // The parser finds these limits and the functions below by their names.
  static constexpr std::size_t max_object_size = JsonObject::max_size(), max_array_size = JsonArray::max_size(),
                               max_key_size = boost::json::string::max_size(), max_string_size = max_key_size;
  using Text = boost::json::string_view;
  using Error = boost::json::error_code;
  // Finished values wait here until their array or object ends; push_array and push_object then
  // replace as many as the count says with one value.
  boost::json::value_stack stack;

  bool on_document_begin(Error&) { return true; }
  bool on_document_end(Error&) { return true; }
  bool on_object_begin(Error&) { return true; }
  bool on_object_end(std::size_t count, Error&) {
    stack.push_object(count);
    return true;
  }
  bool on_array_begin(Error&) { return true; }
  bool on_array_end(std::size_t count, Error&) {
    stack.push_array(count);
    return true;
  }
  // A long or escaped text can arrive in pieces. They gather on the stack until push_key or
  // push_string closes them with the rest.
  bool on_key_part(Text part, std::size_t, Error&) {
    stack.push_chars(part);
    return true;
  }
  bool on_key(Text rest, std::size_t, Error&) {
    stack.push_key(rest);
    return true;
  }
  bool on_string_part(Text part, std::size_t, Error&) {
    stack.push_chars(part);
    return true;
  }
  bool on_string(Text rest, std::size_t, Error&) {
    stack.push_string(rest);
    return true;
  }
  // Nothing is kept here: on_double relies on getting all digits at once, as ParseInto hands over
  // the whole text in one write.
  bool on_number_part(Text, Error&) { return true; }
  bool on_int64(std::int64_t number, Text, Error&) {
    stack.push_int64(number);
    return true;
  }
  bool on_uint64(std::uint64_t number, Text, Error&) {
    stack.push_uint64(number);
    return true;
  }
  // Reads the digits again to get the nearest double. If from_chars finds them out of range it
  // leaves number alone, so the rough value stays, and an infinite one is refused. Returning false
  // stops the parser, which then passes on the error set here.
  bool on_double(double roughly, Text text, Error& error) {
    double number = roughly;
    std::from_chars(text.data(), text.data() + text.size(), number);  // leaves what is too small or too large
    if (!std::isfinite(number)) {
      error = boost::json::error::exponent_overflow;
      return false;
    }
    stack.push_double(number);
    return true;
  }
  bool on_bool(bool flag, Error&) {
    stack.push_bool(flag);
    return true;
  }
  bool on_null(Error&) {
    stack.push_null();
    return true;
  }
  bool on_comment_part(Text, Error&) { return true; }
  bool on_comment(Text, Error&) { return true; }
};

std::string_view View(const boost::json::string& text) { return {text.data(), text.size()}; }

// Both public parse functions come here and differ only in the memory in which the tree is made.
// The text must hold exactly one document.
Json ParseInto(boost::json::storage_ptr memory, std::string_view text) {
  if (text.size() > MostBytes) throw std::runtime_error("the text is too long");
  boost::json::parse_options options;
  options.max_depth = MostDepth;
  boost::json::basic_parser<Builder> parser(options);
  // The stack needs its memory before the first value is pushed.
  parser.handler().stack.reset(std::move(memory));
  boost::json::error_code error;
  // The false says that no more text follows, so a document that breaks off is an error.
  auto read = parser.write_some(false, text.data(), text.size(), error);
  // The parser stops without an error once the document is complete, so anything left behind it is
  // made one here.
  if (!error && read < text.size()) error = boost::json::error::extra_data;
  if (error) {
    auto line = 1 + std::ranges::count(text.substr(0, read), '\n');
    throw std::runtime_error("line " + std::to_string(line) + ": " + error.message());
  }
  return parser.handler().stack.release();
}

// ---- document to object ----

// Where the reader stands: looked at only when it fails.
struct Place {
  // Points to the Place of the calling function on the stack, so a Place must not outlive that
  // call. No path is built while all goes well.
  const Place* above = nullptr;
  std::string_view name;
  std::size_t index = 0;  // when it has no name

  // Names are joined by dots and list items go by their index from 0: the price of the third of
  // some items is items.2.price. A root without a name adds nothing.
  std::string Path() const {
    if (!above) return std::string(name);
    auto path = above->Path();
    return path + (path.empty() ? "" : ".") + (name.empty() ? std::to_string(index) : std::string(name));
  }
};

[[noreturn]] void Fail(const Place& at, const std::string& what) {
  auto path = at.Path();
  throw std::runtime_error(path.empty() ? what : path + ": " + what);
}

const TypeInfo& Listed(const TypeInfo* info, const std::type_info& type) {
  if (!info) throw std::logic_error(ShortName(type) + " was never listed with REFLECT");
  return *info;
}

// For what says itself what was wrong, but not where.
template <class F>
auto Placed(const Place& at, const F& call) {
  // Meant for calls that do not know the place. Around one of the Fill functions it would put the
  // path before a message that already has it.
  try {
    return call();
  } catch (const std::exception& error) {
    Fail(at, error.what());
  }
}

// A double without a fraction is accepted, so 3.0 and 1e3 can fill a whole number. The parser
// makes a uint64 only of what is too large for an int64, hence the failure.
std::int64_t ReadWhole(const Json& json, const Place& at) {
  if (json.is_int64()) return json.get_int64();
  if (json.is_uint64()) Fail(at, "out of range");
  if (!json.is_double()) Fail(at, "expected a whole number");
  double number = json.get_double();
  if (number != std::floor(number)) Fail(at, "expected a whole number");
  // Has to come before the cast, which is undefined beyond the range of int64. Infinity passes the
  // check for fractions and ends here.
  if (!(std::abs(number) < 0x1p63)) Fail(at, "out of range");
  return static_cast<std::int64_t>(number);
}

double ReadNumber(const Json& json, const Place& at) {
  if (json.is_double()) return json.get_double();
  if (json.is_int64()) return static_cast<double>(json.get_int64());
  if (json.is_uint64()) return static_cast<double>(json.get_uint64());
  Fail(at, "expected a number");
}

void FillAny(const ValueType& type, void* value, const Json& json, const Place& at);

void FillFields(const TypeInfo& info, void* object, const Json& json, const Place& at) {
  if (!json.is_object()) Fail(at, "expected an object");
  std::size_t next = 0;  // files mostly hold the members in their order
  for (auto& [key, member] : json.get_object()) {
    std::string_view name(key.data(), key.size());
    // Tries the expected field first and searches by name only when that one does not fit. A
    // member that no field knows is skipped and leaves next as it was; a field that no member
    // names keeps its value.
    auto* field =
        next < info.fields.size() && info.fields[next].name == name ? &info.fields[next] : info.FindField(name);
    if (!field) continue;
    // Goes on behind the field just found, also after a search. With fields a, b, c, d and members
    // a, c, d, only c is searched for.
    next = static_cast<std::size_t>(field - info.fields.data()) + 1;
    FillAny(*field->type, field->In(object), member, {&at, name});
  }
}

void FillList(const ListType& type, void* list, const Json& json, const Place& at) {
  if (!json.is_array()) Fail(at, "expected a list");
  auto& items = json.get_array();
  // Emptied first, so that items do not keep old values in fields that the JSON leaves out.
  type.Resize(list, 0);
  type.Resize(list, items.size());
  // An empty list has no first item to ask for.
  if (items.empty()) return;
  // Items lie side by side, size bytes apart, so At is needed only for the first.
  char* item = static_cast<char*>(type.At(list, 0));
  for (std::size_t i = 0; i < items.size(); ++i, item += type.item->size) {
    try {
      FillAny(*type.item, item, items[i], {&at, {}, i});
    } catch (...) {
      type.Resize(list, i);  // those before it are whole
      throw;
    }
  }
}

void FillMap(const MapType& type, void* map, const Json& json, const Place& at) {
  if (!json.is_object()) Fail(at, "expected an object");
  auto& members = json.get_object();
  type.Resize(map, 0);
  type.Resize(map, members.size());
  std::size_t i = 0;
  try {
    for (auto& [key, member] : members) {
      std::string_view name(key.data(), key.size());
      Place here{&at, name};
      auto entry = type.At(map, i);
      // Parse knows nothing of the path, so Placed adds it. FillAny gets the place and needs no
      // such help.
      Placed(here, [&] { Parse(*type.key, entry.key, name); });
      FillAny(*type.item, entry.item, member, here);
      ++i;
    }
  } catch (...) {
    // Keeps the i entries that were filled whole and drops the one that failed with all after it.
    type.Resize(map, i);
    throw;
  }
}

// Goes by the members of the table and looks each up in the JSON. Names that the table lacks are
// ignored, and members missing from the JSON keep their values.
void FillTable(const TableType& type, void* table, const Json& json, const Place& at) {
  if (!json.is_object()) Fail(at, "expected an object");
  for (std::size_t i = 0, count = type.Count(table); i < count; ++i) {
    auto member = type.At(table, i);
    if (auto* value = FindMember(json, member.name)) FillAny(*member.type, member.value, *value, {&at, member.name});
  }
}

// If the target type can be made, an object already there is kept and filled as its actual type,
// and an empty pointer gets a new one first. Otherwise the JSON chooses the kind, by $Type in an
// object or, for a bare value, by the constant kind of the target, and a new object replaces the
// old one.
void FillPointer(const PointerType& type, void* pointer, const Json& json, const Place& at) {
  auto& target = Listed(type.Info(), *type.target);
  if (target.make) {  // not abstract: what it owns is filled in place
    if (!type.Get(pointer)) type.Set(pointer, Placed(at, [&] { return MakeAs(target, *type.target); }));
    return FillFields(Listed(FindType(*type.DynamicType(pointer)), *type.DynamicType(pointer)), type.Get(pointer), json,
                      at);
  }
  const TypeInfo* kind = nullptr;
  if (json.is_object()) {
    auto* name = json.get_object().if_contains("$Type");
    if (!name || !name->is_string()) Fail(at, "expected a \"$Type\" of " + std::string(target.name));
    kind = Placed(at, [&] { return target.FindKind(View(name->get_string())); });
    if (!kind) Fail(at, "there is no " + std::string(target.name) + " " + detail::Quoted(View(name->get_string())));
  } else if (kind = target.constant; !kind || json.is_array()) {
    // A list ends here even where the target has a constant kind.
    Fail(at, "expected an object");
  }
  type.Set(pointer, Placed(at, [&] { return MakeAs(*kind, *type.target); }));
  try {
    // A bare value goes into the last field of the constant kind; its other fields stay as they
    // were made.
    if (json.is_object()) FillFields(*kind, type.Get(pointer), json, at);
    else FillAny(*kind->fields.back().type, kind->fields.back().In(type.Get(pointer)), json, at);
  } catch (...) {
    type.Reset(pointer);  // nobody meets one that is half there
    throw;
  }
}

void FillAny(const ValueType& type, void* value, const Json& json, const Place& at) {
  // Null resets a value of whatever kind, so none of the cases below has to deal with it.
  if (json.is_null()) return type.Reset(value);
  switch (type.kind) {
    case ValueType::Bool:
      if (!json.is_bool()) Fail(at, "expected true or false");
      *static_cast<bool*>(value) = json.get_bool();
      return;
    case ValueType::Int:
    case ValueType::Long:
      // ReadWhole knows only the range of int64; WriteWhole answers false for what the type itself
      // cannot hold.
      if (!WriteWhole(type, value, ReadWhole(json, at))) Fail(at, "out of range");
      return;
    case ValueType::Float: {
      // A finite double can be too large for a float: 1e39 becomes infinity and is refused.
      auto number = static_cast<float>(ReadNumber(json, at));
      if (!std::isfinite(number)) Fail(at, "out of range");
      *static_cast<float*>(value) = number;
      return;
    }
    case ValueType::Double: *static_cast<double*>(value) = ReadNumber(json, at); return;
    case ValueType::Text:
      if (!json.is_string()) Fail(at, "expected a text");
      static_cast<std::string*>(value)->assign(json.get_string().data(), json.get_string().size());
      return;
    case ValueType::Enum:
      // An enum can come as a number or as a string, which is parsed after the switch like a
      // record given as a string.
      if (json.is_string()) break;
      if (!WriteWhole(type, value, ReadWhole(json, at))) Fail(at, "out of range");
      return;
    case ValueType::Record:
      if (json.is_string()) break;
      return FillFields(Listed(type.Info(), *type.type), value, json, at);
    case ValueType::Optional: {
      auto& optional = static_cast<const OptionalType&>(type);
      return FillAny(*optional.item, optional.Emplace(value), json, at);
    }
    case ValueType::List: return FillList(static_cast<const ListType&>(type), value, json, at);
    case ValueType::Map: return FillMap(static_cast<const MapType&>(type), value, json, at);
    case ValueType::Pointer: return FillPointer(static_cast<const PointerType&>(type), value, json, at);
    case ValueType::Table: return FillTable(static_cast<const TableType&>(type), value, json, at);
    default: break;
  }
  // Enums and records get here only with a string, but other kinds, such as Asset, with whatever
  // the JSON holds, so the check is needed.
  if (!json.is_string()) Fail(at, "expected a text");
  Placed(at, [&] { Parse(type, value, View(json.get_string())); });
}

// ---- writing ----

class Writer {
public:
  std::string text;
  explicit Writer(bool indented) : indented(indented) {}

  void Document(const Json& json) {
    switch (json.kind()) {
      case boost::json::kind::null: text += "null"; break;
      case boost::json::kind::bool_: text += json.get_bool() ? "true" : "false"; break;
      case boost::json::kind::int64: Number(json.get_int64()); break;
      case boost::json::kind::uint64: Number(json.get_uint64()); break;
      case boost::json::kind::double_: {
        auto start = text.size();
        Number(json.get_double());
        // to_chars writes 2.0 as 2, which would be read back as an int64. An exponent, a dot or
        // the letters of null keep the ending away.
        if (text.find_first_not_of("-0123456789", start) == text.npos) text += ".0";  // it stays fractional
        break;
      }
      case boost::json::kind::string: Text(View(json.get_string())); break;
      case boost::json::kind::array:
        Begin('[');
        for (auto& item : json.get_array()) {
          Next();
          Document(item);
        }
        End(']');
        break;
      case boost::json::kind::object:
        Begin('{');
        for (auto& [key, member] : json.get_object()) {
          Key({key.data(), key.size()});
          Document(member);
        }
        End('}');
        break;
    }
  }

  void Fields(const TypeInfo& info, const void* object, bool withKind = false) {
    Begin('{');
    // FillPointer chooses the kind by this member when the target type cannot be made itself.
    if (withKind) {
      Key("$Type");
      Text(info.name);
    }
    for (auto& field : info.fields) {
      Key(field.name);
      Value(*field.type, field.In(object));
    }
    End('}');
  }

  void Value(const ValueType& type, const void* value) {
    switch (type.kind) {
      case ValueType::Bool: text += *static_cast<const bool*>(value) ? "true" : "false"; break;
      case ValueType::Int:
      case ValueType::Long:
      // Enums are written as their numbers. The qualifier picks the function for typed values, not
      // the one above that reads JSON.
      case ValueType::Enum: Number(engine::ReadWhole(type, value)); break;
      case ValueType::Float: Number(*static_cast<const float*>(value)); break;
      case ValueType::Double: Number(*static_cast<const double*>(value)); break;
      case ValueType::Text: Text(*static_cast<const std::string*>(value)); break;
      case ValueType::Asset: Text(static_cast<const AssetType&>(type).Key(value)); break;
      case ValueType::Record: Fields(Listed(type.Info(), *type.type), value); break;
      case ValueType::Optional: {
        auto& optional = static_cast<const OptionalType&>(type);
        // The casts in this class only suit the signatures of Get and At; nothing is changed
        // through these pointers.
        if (void* item = optional.Get(const_cast<void*>(value))) Value(*optional.item, item);
        else text += "null";
        break;
      }
      case ValueType::List: List(static_cast<const ListType&>(type), value); break;
      case ValueType::Map: Map(static_cast<const MapType&>(type), value); break;
      case ValueType::Pointer: Pointer(static_cast<const PointerType&>(type), value); break;
      case ValueType::Table: Table(static_cast<const TableType&>(type), value); break;
      case ValueType::Reference:
      case ValueType::Other: text += "null"; break;  // means nothing outside the running game
    }
  }

private:
  // isFirst is true from an opening bracket to its first item. One flag serves all depths: once an
  // inner bracket has closed, the outer one has an item, and End leaves the flag false.
  bool indented, isFirst = true;
  std::size_t depth = 0;

  void Line() {
    if (indented) text.append(1, '\n').append(2 * depth, ' ');
  }
  void Begin(char bracket) {
    text += bracket;
    ++depth;
    isFirst = true;
  }
  void Next() {
    if (!std::exchange(isFirst, false)) text += ',';
    Line();
  }
  void Key(std::string_view name) {
    Next();
    Text(name);
    text += indented ? ": " : ":";
  }
  void End(char bracket) {
    // Comes before Line, so that the closing bracket stands as far in as the line that opened it.
    --depth;
    // With nothing inside there is no line break, and an empty list stays [].
    if (!std::exchange(isFirst, false)) Line();
    text += bracket;
  }

  void List(const ListType& list, const void* value) {
    Begin('[');
    for (std::size_t i = 0, count = list.Count(value); i < count; ++i) {
      Next();
      Value(*list.item, list.At(const_cast<void*>(value), i));
    }
    End(']');
  }
  void Map(const MapType& map, const void* value) {
    Begin('{');
    for (std::size_t i = 0, count = map.Count(value); i < count; ++i) {
      auto entry = map.At(const_cast<void*>(value), i);
      bool isEnum = map.key->kind == ValueType::Enum;
      // Enum keys are numbers in quotes, in line with enum values; other keys go through ToText,
      // as names in JSON must be strings.
      Key(isEnum ? std::to_string(engine::ReadWhole(*map.key, entry.key)) : ToText(*map.key, entry.key));
      Value(*map.item, entry.item);
    }
    End('}');
  }
  void Pointer(const PointerType& pointer, const void* value) {
    void* object = pointer.Get(value);
    if (!object) {
      text += "null";
      return;
    }
    auto& actual = *pointer.DynamicType(value);
    // Writes the fields of the actual type, not just those of the declared one. The kind is added
    // where the target cannot be made itself, which is when FillPointer asks for it.
    Fields(Listed(FindType(actual), actual), object, !Listed(pointer.Info(), *pointer.target).make);
  }
  void Table(const TableType& table, const void* value) {
    Begin('{');
    for (std::size_t i = 0, count = table.Count(value); i < count; ++i) {
      auto member = table.At(value, i);
      Key(member.name);
      Value(*member.type, member.value);
    }
    End('}');
  }

  template <class T>
  void Number(T number) {
    if constexpr (std::is_floating_point_v<T>) {
      // JSON has no infinity and no NaN. FillAny resets the value when it reads the null back.
      if (!std::isfinite(number)) {
        text += "null";
        return;
      }
      number += 0;  // no minus before zero
    }
    // The shortest form of a double has at most 24 characters and an int64 at most 20, so to_chars
    // cannot run out of room and its error is not looked at.
    char digits[32];
    text.append(digits, std::to_chars(digits, std::end(digits), number).ptr);
  }

  void Text(std::string_view value) {
    text += '"';
    // Nearly every text is plain; bytes beyond ASCII are below 0.
    if (std::ranges::none_of(value, [](char c) { return c < 0x20 || c == '"' || c == '\\'; })) text += value;
    else Escaped(value);
    text += '"';
  }
  void Escaped(std::string_view value) {
    std::string repaired;  // a cut character would make the whole file unreadable
    // value refers to repaired from here on, so repaired must live until the loop is done.
    if (std::ranges::any_of(value, [](char c) { return c < 0; })) value = repaired = RepairText(value);
    for (char c : value) {
      if (c == '"' || c == '\\') (text += '\\') += c;
      else if (static_cast<unsigned char>(c) >= 0x20) text += c;
      else if (c == '\n') text += "\\n";
      else ((text += "\\u00") += "01"[c >> 4]) += "0123456789ABCDEF"[c & 15];
    }
  }
};

template <class Call>
std::string Written(bool indented, const Call& call) {
  Writer writer(indented);
  call(writer);
  // A plain return would copy the member, so it is moved out of the writer.
  return std::move(writer.text);
}

}  // namespace

Json ParseJson(std::string_view text) { return ParseInto({}, text); }
Json ParseJsonToRead(std::string_view text) {
  // A monotonic resource takes room in large pieces and gives it back all at once, when the last
  // value that shares it is gone, so it suits trees that are not changed much. The first piece
  // goes by the length: 1000 bytes of text ask for 3024.
  return ParseInto(boost::json::make_shared_resource<boost::json::monotonic_resource>(2 * text.size() + 1024), text);
}

// Answers null both for a missing name and for JSON that is not an object, so callers need not
// check the kind first.
const Json* FindMember(const Json& json, std::string_view name) {
  return json.is_object() ? json.get_object().if_contains({name.data(), name.size()}) : nullptr;
}
// Casting const away is allowed here, as the document came in without it.
Json* FindMember(Json& json, std::string_view name) { return const_cast<Json*>(FindMember(std::as_const(json), name)); }
void detail::FillMember(const ValueType& type, void* value, const Json& json, std::string_view name) {
  // This Place has none above it, so name becomes the start of the path in messages.
  FillAny(type, value, json, {nullptr, name});
}

void FillValue(const ValueType& type, void* value, const Json& json) { FillAny(type, value, json, {}); }
void FillObject(const std::type_info& type, void* object, const Json& json) {
  FillFields(Listed(FindType(type), type), object, json, {});
}

std::string Write(const Json& json, bool indented) {
  return Written(indented, [&](Writer& writer) { writer.Document(json); });
}
std::string WriteValue(const ValueType& type, const void* value, bool indented) {
  return Written(indented, [&](Writer& writer) { writer.Value(type, value); });
}
// Leaves out $Type at the top, so whoever reads the text must know the type, as FillObject does.
std::string WriteObject(const std::type_info& type, const void* object, bool indented) {
  return Written(indented, [&](Writer& writer) { writer.Fields(Listed(FindType(type), type), object); });
}

}  // namespace engine
