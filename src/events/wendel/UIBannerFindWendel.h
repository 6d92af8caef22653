#pragma once

#include "events/shared/HoursBanner.h"
#include "events/wendel/PopupWendel.h"

// The way from the map to the pantry, until the player has searched it today.
class UIBannerFindWendel : public HoursBanner {
public:
    bool IsBannerDisable() override;

protected:
    PermanentEventExtension::EEventId Event() const override { return PermanentEventExtension::FIND_WENDEL; }
    const std::type_info& Popup() const override { return typeid(PopupWendel); }
};
