#pragma once

namespace binding {

// A label over a part of a long list. Mixed into a Context.
struct INavigationItem {
  virtual ~INavigationItem() = default;
  virtual int StartIndex() const = 0;  // of its items, the last one too
  virtual int EndIndex() const = 0;
  virtual void SetSelected(bool isSelected) = 0;
};

}  // namespace binding
