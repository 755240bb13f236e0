/*
 * Adds the row that opens the privacy policy, there only while the setting "Links.Site" holds an
 * address.
 */
#include "game/foundation/container.h"
#include "game/foundation/key_value_storage.h"
#include "game/meta/settings/settings_window.h"
#include "game/play/links_controller.h"

namespace meta {

SETTING(
    160, .Name = "Privacy", .Icon = "Icons/umbrella", .Act = [] { Get<play::LinksController>().OpenPrivacyPolicy(); },
    .IsThere = [] { return !KeyValueStorage("Links").GetString("Site").value_or("").empty(); })

}  // namespace meta
