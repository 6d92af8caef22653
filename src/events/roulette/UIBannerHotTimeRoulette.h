#pragma once

#include "events/roulette/PopupHotTimeRoulette.h"
#include "events/shared/HoursBanner.h"

// The way from the map to the wheel, as long as the player has a spin left.
class UIBannerHotTimeRoulette : public HoursBanner {
protected:
    PermanentEventExtension::EEventId Event() const override { return PermanentEventExtension::HOT_TIME_ROULETTE; }
    const std::type_info& Popup() const override { return typeid(PopupHotTimeRoulette); }
};
