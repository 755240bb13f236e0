#pragma once
#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "game/foundation/application_event_provider.h"
#include "game/model/restrictions.h"
#include "game/model/values.h"

// A finger on a button for whoever has touched nothing for a while. A view marks the button with a GuideView; when it
// is shown stands in content/definitions/Guides.json, by its id.
namespace play {

struct GuideDef {
  std::string Id;
  model::Restrictions Restriction;
  model::IntValue InactiveTime;  // seconds without a touch
};
struct GuidesDef {
  std::vector<GuideDef> Guides;
};

struct GuideView : engine::Component {
  std::string Id;
  Vec2 Offset;  // of the finger

  void SetHighlighted(bool highlighted);
  bool IsHighlighted() const { return static_cast<bool>(finger); }
  bool IsClickable() const;  // nothing lies over it
  void OnEnable() override { Run(Register()); }
  void OnDisable() override;

private:
  engine::Ref<engine::Node> finger;
  engine::Task<> Register();
};

class GuidesController {
public:
  GuidesController(GuidesDef& def, foundation::ApplicationEventProvider& frames);

  // A guide that isn't for this player, or comes while a tutorial plays, is left out until its button is shown again.
  void TryRegister(GuideView& view);
  void TryUnregister(GuideView& view);
  const GuideDef* GetGuide(std::string_view id) const;

private:
  struct Waiting {
    engine::Ref<GuideView> View;
    double Until;  // game time
  };
  GuidesDef& def;
  std::vector<Waiting> activeGuides;
  engine::Subscription ticks;

  void Update();
  void Restart(Waiting& guide) const;
  bool Show(Waiting& guide) const;  // false: it is not for him any more
};

}  // namespace play
