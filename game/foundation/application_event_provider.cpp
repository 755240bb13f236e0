/*
 * Lists the provider as a service whose maker hangs it on a scene node, since it hears of frames
 * only as a component.
 */
#include "game/foundation/application_event_provider.h"

#include "engine/scene/scene.h"
#include "game/foundation/service.h"

namespace foundation {

SERVICE(ApplicationEventProvider, [] { return Scene::Root().AddChild("Application").Add<ApplicationEventProvider>(); })

}  // namespace foundation
