#pragma once
#include "game/model/economy/resources.h"

// Tickets stand in for ads: who has one needn't watch.
namespace ads {

struct AdTicketsDef {
  bool IsAdTicketsEnabled = false;
  model::Restrictions Restrictions;  // for offering them; what the player has is always good
};

class AdTicketsController {
public:
  AdTicketsController(AdTicketsDef& def, model::ResourcesController& resources) : def(def), resources(resources) {}
  bool IsRestrictionsPasses() const { return model::IsPasses(def.Restrictions); }
  bool IsAdTicketsAvailable() const { return def.IsAdTicketsEnabled && IsRestrictionsPasses(); }
  bool HasAdTickets() const { return def.IsAdTicketsEnabled && resources.HasEnough(model::ResourceType::AdTicket, 1); }

private:
  AdTicketsDef& def;
  model::ResourcesController& resources;
};

}  // namespace ads
