#include "events/taco_racing/UIBannerTacoRacing.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(UIBannerTacoRacing);

// It never plays twice in a row.
std::string UIBannerTacoRacing::NextIdle() {
    const std::string next = spineLoop > 0 ? RaceBanner::NextIdle() : "idle1";
    spineLoop = next == "idle2" ? 0 : spineLoop + 1;
    return next;
}
