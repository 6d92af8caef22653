#pragma once

#include <typeinfo>

#include "data/statics/events/PermanentEvent.h"
#include "events/mission_event/MissionEvent.h"
#include "world/hud/banners/TimedBanner.h"

// The way from the map to the missions of an event's world. The popup hands back the mission that was chosen; the
// banner has its story told, and opens the popup again.
class UIBannerMissionEvent : public TimedBanner {
public:
    void StartBanner() override;
    void UpdateBannerInfo() override;
    bool IsBannerDisable() override;
    void OnClickButton() override;

protected:
    void OnEnable() override;

    void ShowMissionPopup(bool isAfterStory);
    void ReturnToMissions();
    virtual EventHelper::MissionEvent& Event() const = 0;
    virtual const std::type_info& Popup() const = 0;
    virtual bool IsInvitation() const { return false; }  // to ride there first
    virtual void OnMissionComplete();

private:
    void PlayIdle(const char* animation);
    void ShowPoints();
    Routine Co_CheckHotTimeEvent();

    ServerStatics::PermanentEvent _event;
    RoutineHandle _hotTime;
};

class UIBannerSummer19 : public UIBannerMissionEvent {
    EventHelper::MissionEvent& Event() const override;
    const std::type_info& Popup() const override;
};

class UIBannerHalloween19 : public UIBannerMissionEvent {
    EventHelper::MissionEvent& Event() const override;
    const std::type_info& Popup() const override;
    bool IsInvitation() const override;
    void OnMissionComplete() override;
};
