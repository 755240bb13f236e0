#pragma once
#include <memory>
#include <string>

// Numbers and texts of content that may be more than constants: a sum, a choice, a remote value. They are worked out
// each time they are read. In files a bare number or text is a constant, everything else names its kind by "$Type".
namespace model {

struct ConstIntDef;
struct IntDef {
  using Constant = ConstIntDef;
  virtual ~IntDef() = default;
  virtual int Get() const = 0;
};

struct ConstStringDef;
struct StringDef {
  using Constant = ConstStringDef;
  virtual ~StringDef() = default;
  virtual std::string Get() const = 0;
};

// Fields of content. What is missing reads as 0 or "".
using IntValue = std::shared_ptr<IntDef>;
using StringValue = std::shared_ptr<StringDef>;

inline int Read(const IntValue& value) { return value ? value->Get() : 0; }
inline std::string Read(const StringValue& value) { return value ? value->Get() : ""; }
IntValue Constant(int value);
StringValue Constant(std::string value);

}  // namespace model
