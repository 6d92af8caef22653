#include "events/EventHelper.h"

#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"

int EventHelper::SkinEventHurdleLevel() {
    return ExtensionMethod::Get(Statics::Instance().systems, ESystem::SKIN_EVENT_HURDLE_LEVEL, 3);
}
