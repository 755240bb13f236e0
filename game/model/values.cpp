/*
 * The kinds of numbers and texts that content can name. Each works out its result in Get and reads
 * its parts with Read, so they nest to any depth, and a missing part counts as 0 or "". Nothing is
 * kept between reads: a condition, the language or a random choice can change the result from one
 * read to the next.
 */
#include "game/model/values.h"

#include "engine/core/format.h"
#include "game/foundation/container.h"
#include "game/foundation/random_utils.h"
#include "game/model/restrictions.h"
#include "game/platform/localization.h"

namespace model {

REFLECT(IntDef, void)
REFLECT(StringDef, void)

struct ConstIntDef : IntDef {
  int Value = 0;
  int Get() const override { return Value; }
};
REFLECT(ConstIntDef, IntDef, Value)

struct SumIntDef : IntDef {
  IntValue Value1, Value2;
  // A sum of 2 and another sum, which has 3 and no Value2, reads 2 + (3 + 0) = 5.
  int Get() const override { return Read(Value1) + Read(Value2); }
};
REFLECT(SumIntDef, IntDef, Value1, Value2)

struct ConditionalIntDef : IntDef {
  Restriction Condition;
  int True = 0, False = 0;
  // The condition is checked at each read, so whoever keeps the number doesn't see it change.
  int Get() const override { return IsPasses(Condition) ? True : False; }
};
REFLECT(ConditionalIntDef, IntDef, Condition, True, False)

struct ConstStringDef : StringDef {
  std::string Value;
  std::string Get() const override { return Value; }
};
REFLECT(ConstStringDef, StringDef, Value)

struct LocalizedStringDef : StringDef {
  StringValue Key;
  // The key is a value itself and may be chosen by a condition, say, before it is looked up.
  std::string Get() const override { return platform::Localize(Read(Key)); }
};
REFLECT(LocalizedStringDef, StringDef, Key)

struct TranslatedStringDef : StringDef {
  OrderedMap<platform::Language, std::string> Translations;
  std::string Get() const override {
    auto* text = Translations.Find(Container::Get<platform::LocalizationService>().CurrentLanguage());
    // There is no falling back on another language: a missing translation reads as "".
    return text ? *text : "";
  }
};
REFLECT(TranslatedStringDef, StringDef, Translations)

struct RandomStringDef : StringDef {
  std::vector<StringValue> Options;
  std::string Get() const override {
    // Drawn anew at each read, so whoever needs the same text twice must keep it. GetRandom gives
    // null for an empty list, which reads as "".
    auto* option = GetRandom(Options);
    return option ? Read(*option) : "";
  }
};
REFLECT(RandomStringDef, StringDef, Options)

struct FormattedStringDef : StringDef {
  StringValue Format;
  std::vector<StringValue> Params;
  std::string Get() const override {
    std::vector<std::string> texts;
    // A missing parameter becomes "" and still takes its place, so the ones after it keep their
    // positions.
    for (auto& param : Params) texts.push_back(Read(param));
    return FormatAll(Read(Format), std::vector<FormatArgument>(texts.begin(), texts.end()));
  }
};
REFLECT(FormattedStringDef, StringDef, Format, Params)

struct ConditionalStringDef : StringDef {
  Restriction Condition;
  std::string True, False;
  std::string Get() const override { return IsPasses(Condition) ? True : False; }
};
REFLECT(ConditionalStringDef, StringDef, Condition, True, False)

IntValue Constant(int value) {
  auto constant = std::make_shared<ConstIntDef>();
  constant->Value = value;
  return constant;
}
StringValue Constant(std::string value) {
  auto constant = std::make_shared<ConstStringDef>();
  constant->Value = std::move(value);
  return constant;
}

}  // namespace model
