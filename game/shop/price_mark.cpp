#include "game/shop/price_mark.h"

#include "engine/assets/asset.h"
#include "engine/assets/template.h"
#include "engine/scene/component.h"

namespace shop {

struct PriceMark : Component {
  void OnEnable() override {
    if (shown) shown->Destroy();
    for (auto& find : priceMarks.All())
      if (auto view = find(); !view.empty()) {
        shown = Instantiate(*LoadNow<Template>(view)->Root, &Object());
        return;
      }
  }

private:
  Ref<Node> shown;
};
REFLECT(PriceMark, Component)

}  // namespace shop
