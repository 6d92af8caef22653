#pragma once

#include <memory>
#include <typeinfo>

#include "data/PermanentEventExtension.h"
#include "engine/values/DateTime.h"
#include "world/hud/banners/UIBannerBase.h"

class Label;

// The banner of an event that is open for some hours of a day: a figure, and the time that is left. A tap opens the
// event's popup. Its template begins like Prefabs/WorldMap/Banner/RoundBanner.
class HoursBanner : public UIBannerBase {
public:
    void StartBanner() override;
    void UpdateBannerInfo() override;
    bool IsBannerDisable() override { return remainTime < 0; }
    void OnClickButton() override;

    void Describe(Fields& field) override;

protected:
    virtual PermanentEventExtension::EEventId Event() const = 0;
    virtual const std::type_info& Popup() const = 0;

private:
    Ref<Skeleton> spine;
    Ref<Label> TXT_RemainTime;
    std::shared_ptr<ServerStatics::PermanentEvent> _run;  // null when it began after the event's hours
    DateTime _endTime;
    int remainTime = 0;  // seconds
};
