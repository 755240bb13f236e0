#pragma once
#include "game/binding/binding.h"

namespace binding {

// Shows where a number stands between two others, which may come from the model, too.
struct BaseProgressBinding : Binding {
  float MinValue = 0, MaxValue = 1;
  std::string MinPath, MaxPath;  // in place of the two

protected:
  virtual void ApplyNewValue(float value) = 0;  // 0 at the least, 1 at the most, and on beyond them

  float GetValue() const { return value ? value->GetFloatValue() : 0; }
  float GetMinValue() const { return least ? least->GetFloatValue() : MinValue; }
  float GetMaxValue() const { return most ? most->GetFloatValue() : MaxValue; }
  void Bind() override;
  void Unbind() override;
  void OnChange() override;

private:
  std::shared_ptr<AnyProperty> value, least, most;
};

}  // namespace binding
