/*
 * Registers the banner component; its behaviour comes from the header and HoursBanner.
 */
#include "events/roulette/UIBannerHotTimeRoulette.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(UIBannerHotTimeRoulette);
