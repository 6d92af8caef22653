#pragma once

#include <memory>
#include <typeinfo>

#include "data/Clocks.h"
#include "data/PermanentEventExtension.h"
#include "world/hud/banners/TimedBanner.h"

// The banner of an event that is open for some hours of a day. A tap opens the event's popup.
class HoursBanner : public TimedBanner {
public:
    void StartBanner() override;
    void UpdateBannerInfo() override;
    void OnClickButton() override;

protected:
    virtual PermanentEventExtension::EEventId Event() const = 0;
    virtual const std::type_info& Popup() const = 0;

private:
    std::shared_ptr<ServerStatics::PermanentEvent> _run;  // null when it began after the event's hours
    RoundTime _endTime;
};
