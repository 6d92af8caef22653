#pragma once

#include <memory>

#include "data/statics/events/PermanentEvent.h"
#include "events/mission_event/MissionEvent.h"
#include "world/hud/banners/UIBannerBase.h"

class Button;
class Label;

namespace ServerStatics {
struct EventMission;
}

// The way from the map to the missions of an event's world. The popup hands back the mission that was chosen; the
// banner has its story told, and opens the popup again.
class UIBannerMissionEvent : public UIBannerBase {
public:
    void StartBanner() override;
    void UpdateBannerInfo() override;
    bool IsBannerDisable() override;
    void OnClickButton() override;
    void Describe(Fields& field) override;

protected:
    void OnEnable() override;

    void ShowMissionPopup(bool after_reward);
    virtual EventHelper::MissionEvent& Event() const = 0;
    virtual const std::type_info& Popup() const = 0;
    virtual bool IsInvitation() const { return false; }  // to ride there first
    virtual void OnMissionComplete();

private:
    void OpenPopup(bool isAfterStory);
    void SetHotTimeMode(bool isOn);
    void PlayIdle(const char* animation);
    void ShowPoints();
    Routine Co_CheckHotTimeEvent();

    Ref<Skeleton> spine;
    Ref<Label> TXT_RemainTime, TXT_balloon;
    Ref<GameObject> OBJ_balloon;
    ServerStatics::PermanentEvent _event;
    int remainTime = -1;  // seconds; below 0 it is over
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
