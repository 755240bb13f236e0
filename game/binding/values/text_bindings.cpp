/*
 * TextBinding gathers the values of Path and Arguments, formats them and writes the result to the
 * Text beside it, again whenever a value or the language changes. Numbers keep their type until
 * the formatter sees them, so that formats can set their digits. The other bindings each take one
 * value as text and pass it to callbacks, parse it into a named field, or look up a sound by it.
 */
#include "engine/async/waits.h"
#include "engine/audio/audio.h"
#include "engine/core/convert.h"
#include "engine/core/path.h"
#include "engine/core/text.h"
#include "engine/scene/callbacks.h"
#include "engine/ui/text.h"
#include "game/binding/values/string_arguments.h"
#include "game/binding/values/words.h"
#include "game/foundation/container.h"
#include "game/platform/localization.h"

// Values as words.
namespace binding {

REFLECT(StringArgument, void, Path, Localize)
REFLECT(MultiStringBinding, BaseBinding, Arguments, Format)

void FollowWords(std::vector<Subscription>& subscriptions, const std::function<void()>& call) {
  // Without a localization service nothing is subscribed. The subscriptions go into the caller's
  // list, so they last as long as it keeps them.
  if (auto* words = Find<platform::LocalizationService>())
    for (auto* changed : {&words->OnCurrentLanguageChanged, &words->OnLocalizationUpdated})
      subscriptions.push_back(changed->Subscribe(call));
}

//   <TextBinding Path="Count"/>
//   <TextBinding Format="{0}/{1}"> <Argument Path="Count"/> <Argument Path="Most"/> </TextBinding>
struct TextBinding : Binding {
  std::vector<StringArgument> Arguments;  // behind Path, when that is set
  std::string Format = "{0}";
  bool LocalizeFormat = false;  // it is the key of a text
  bool LocalizeResult = false;
  bool Capitals = false;
  bool IsDisabled = false;  // keeps the text as it is

  void SetFormat(std::string format) { Format = std::move(format); }  // from the next change on
  void SetIsDisabled(bool disabled) {
    IsDisabled = disabled;
    // Changes that came while it was disabled were skipped, so the text is brought up to date
    // here.
    if (!disabled) OnChange();
  }
  void SetText(std::string text) {
    // The Text is looked up at the first use and then kept. Where there is none, the text is
    // dropped.
    if (!shown) shown = Get<Text>();
    if (shown) shown->Value = std::move(text);
  }

protected:
  void Bind() override {
    // An empty Path is not looked up, since Arguments can stand alone.
    if (!Path.empty()) Follow(first = FindProperty(Path));
    for (auto& argument : Arguments) Follow(argument.property = FindProperty(argument.Path));
    FollowWords(subscriptions, [this] { OnChange(); });
  }
  void Unbind() override {
    Binding::Unbind();
    first = nullptr;
    for (auto& argument : Arguments) argument.property = nullptr;
  }
  void OnChange() override {
    if (IsDisabled) return;
    // Each argument has its slot, and the last one is for Path. A text value is only a view into
    // its slot, so the vector gets its full size at once: growing later could move the strings and
    // leave the views dangling.
    std::vector<std::string> texts(Arguments.size() + 1);  // what the values point to
    std::vector<FormatArgument> values;
    // Path takes {0} and moves the arguments up by one, so two arguments become {1} and {2}. With
    // neither Path nor arguments, an empty text fills {0}.
    if (!Path.empty() || Arguments.empty()) values.push_back(ValueOf(first.get(), false, texts.back()));
    for (std::size_t i = 0; i < Arguments.size(); ++i)
      values.push_back(ValueOf(Arguments[i].property.get(), Arguments[i].Localize, texts[i]));
    // The format is translated before the commas go in, because it is the translation's places
    // that count.
    auto text = FormatAll(WithCommas(LocalizeFormat ? platform::Localize(Format) : Format, values), values);
    // The finished text is the key here: a Format of item_{0} and the value 7 look up item_7.
    if (LocalizeResult) text = platform::Localize(text);
    SetText(Capitals ? ToUpper(text) : text);
  }

private:
  // Whole numbers have their commas, also where a format says only {0}.
  static std::string WithCommas(std::string format, const std::vector<FormatArgument>& values) {
    for (std::size_t i = 0; i < values.size(); ++i) {
      // Other types keep their plain place, and one with its own format, such as {0:D2}, isn't
      // found by the search below.
      if (!std::holds_alternative<std::int64_t>(values[i])) continue;
      auto plain = "{" + std::to_string(i) + "}";
      // Two whole numbers turn {0}/{1} into {0:N0}/{1:N0}. The search goes on from the same spot,
      // which no longer matches, so it comes to an end.
      for (auto at = format.find(plain); at != format.npos; at = format.find(plain, at))
        format.insert(at + plain.size() - 1, ":N0");
    }
    return format;
  }
  // Numbers stay numbers: formats tell their digits.
  static FormatArgument ValueOf(const AnyProperty* property, bool localize, std::string& text) {
    // A value that isn't there counts as empty text, so the rest of the format still shows.
    if (!property) return std::string_view();
    auto& type = property->Type();
    // A value to be localized is a key, so even a number goes through its text below.
    if (!localize) switch (type.kind) {
        case ValueType::Bool: return *static_cast<const bool*>(property->Address());
        case ValueType::Int:
        case ValueType::Long: return ReadWhole(type, property->Address());
        case ValueType::Float: return *static_cast<const float*>(property->Address());
        case ValueType::Double: return *static_cast<const double*>(property->Address());
        default: break;
      }
    // The text is stored in the caller's slot, because the returned view must outlive this call.
    text = property->GetStringValue();
    if (localize) text = platform::Localize(text);
    return std::string_view(text);
  }
  std::shared_ptr<AnyProperty> first;
  Ref<Text> shown;
};
REFLECT(TextBinding, Binding, Arguments, Format, LocalizeFormat, LocalizeResult, Capitals, IsDisabled, SetFormat,
        SetIsDisabled, SetText)

// ---- for methods and fields that the view names ----

struct StringEventBinding : PropertyBinding {
  std::string Format = "{0}";
  ValueCallbacks OnValueChanged;
  void OnChange() override {
    if (property) OnValueChanged(engine::Format(Format, property->GetStringValue()));
  }
};
REFLECT(StringEventBinding, PropertyBinding, Format, OnValueChanged)

struct StringFieldBinding : PropertyBinding {
  Ref<engine::Component> Component;
  std::string Field;
  std::string Format = "{0}";
  void OnChange() override {
    if (!property) return;
    if (!Component) throw std::runtime_error("It has no Component");
    // The member is looked up anew at each change, and Parse turns the formatted text into
    // whatever type the field has.
    Member field = FindByPath(*Component, Field);
    Parse(*field.type, field.value, engine::Format(Format, property->GetStringValue()));
  }
};
REFLECT(StringFieldBinding, PropertyBinding, Component, Field, Format)

struct AudioClipPair {
  std::string Key;
  Asset<Sound> Value;
};
REFLECT(AudioClipPair, void, Key, Value)

struct StringAudioClipEventBinding : PropertyBinding {
  std::vector<AudioClipPair> Pairs;
  Asset<Sound> Default;
  ValueCallbacks OnValueChanged;
  void OnChange() override {
    if (!property) return;
    // Keys must match exactly, and the first of equal ones wins. The callbacks are also called for
    // an unknown key, with Default.
    auto found = std::ranges::find(Pairs, property->GetStringValue(), &AudioClipPair::Key);
    OnValueChanged(found == Pairs.end() ? Default : found->Value);
  }
};
REFLECT(StringAudioClipEventBinding, PropertyBinding, Pairs, Default, OnValueChanged)

}  // namespace binding
