#include "world/UIBanner.h"

#include "engine/objects/ComponentClasses.h"

[[maybe_unused]] static const bool isUIBannerKnown = ComponentClasses::Add<UIBanner>("UIBanner");
