#pragma once
#include "engine/core/reflect.h"

namespace model {

// What a player has and views follow, as it is stored: each listed property and plain field, under its own name.
class LiveRecord {
public:
  explicit LiveRecord(const std::type_info& data);
  LiveRecord(const LiveRecord&);
  LiveRecord& operator=(const LiveRecord&);
  ~LiveRecord();
  void Take(const void* data);
  void Give(void* data) const;

  std::size_t Count() const { return parts.size(); }
  TableType::Member At(std::size_t index) const;

private:
  struct Part {
    const Field* field;
    const ValueType* type;
    std::shared_ptr<void> value;
  };
  std::vector<Part> parts;
};

}  // namespace model

template <>
struct engine::ValueTypeFor<model::LiveRecord> {
  using T = model::LiveRecord;
  struct Type : detail::Valued<T, TableType> {
    constexpr Type() : detail::Valued<T, TableType>(typeid(T), sizeof(T)) {}
    std::size_t Count(const void* table) const override { return static_cast<const T*>(table)->Count(); }
    Member At(const void* table, std::size_t index) const override { return static_cast<const T*>(table)->At(index); }
  };
};
