/*
 * Registers the settings and the controller of ad tickets, and two conditions for definitions:
 * that the player has a ticket, and that tickets may be offered.
 */
#include "game/ads/ad_tickets.h"

#include "game/foundation/service.h"
#include "game/model/sections.h"

namespace ads {

REFLECT(AdTicketsDef, void, IsAdTicketsEnabled, Restrictions)
SECTION(AdTicketsDef, "AdTickets")
SERVICE(AdTicketsController)

namespace {

struct HasAdTicketsRestriction : model::RestrictionDef {
  // Looks at the number alone, even while tickets are switched off.
  bool IsPasses() const override {
    return Get<model::ResourcesController>().HasEnough(model::ResourceType::AdTicket, 1);
  }
};
REFLECT(HasAdTicketsRestriction, model::RestrictionDef)

struct IsAdTicketsEnabledRestriction : model::RestrictionDef {
  bool IsPasses() const override { return Get<AdTicketsController>().IsAdTicketsAvailable(); }
};
REFLECT(IsAdTicketsEnabledRestriction, model::RestrictionDef)

}  // namespace

}  // namespace ads
