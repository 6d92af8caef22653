#include "events/royale/UIBannerDiradAdizuz.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(UIBannerDiradAdizuz);
