/*
 * Registers the banner, which RaceBanner runs for Punch.
 */
#include "events/punch/UIBannerPunch.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(UIBannerPunch);
