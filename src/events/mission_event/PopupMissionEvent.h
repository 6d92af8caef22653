#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "data/statics/events/PermanentEvent.h"
#include "events/mission_event/MissionEvent.h"
#include "ui/popup/QorPopup.h"

class Button;
class Image;
class Label;
class MissionEventRewardIcon;
class PopupMissionEventTableView;
class RectTransform;
class Skeleton;

namespace ServerStatics {
struct EventMission;
struct SkinCollectReward;
}  // namespace ServerStatics

// Sandbar's missions, the player's points, and a gauge of what is done. When it passes a reward, the player gets it.
// The popup plays no story: it closes with the mission as its answer, and is opened again afterwards.
class PopupMissionEvent : public QorPopup {
public:
    enum class EParam {
        event_data,    // the round that runs, a ServerStatics::PermanentEvent
        after_reward,  // it comes back from a mission's story
        mission,       // the answer, a std::shared_ptr<ServerStatics::EventMission>; none when it was only closed
    };

    void RefreshData();                                                       // the points have changed
    void StartMission(std::shared_ptr<ServerStatics::EventMission> mission);  // not while rewards are handed over

    void OnButtonEvent(Button& inButton) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

    virtual EventHelper::MissionEvent& Event() const;
    virtual void ShowDetail() const;  // how points are earned

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;

    virtual void PlayCharacter();

    Ref<Skeleton> _spine_wendel;

private:
    static constexpr float GAUGE_HEIGHT = 22, GAUGE_MARGIN = 2;
    static constexpr float SHRINKING_PER_ICON = 0.07f;
    static constexpr float SECONDS_TO_FILL = 0.5f;
    static constexpr int FINAL_MISSION = 1000;  // a type that the list leaves out

    struct DueReward {
        int id;
        float place;  // the gauge's width at which it is handed over
    };

    int DoneMissions() const;  // of the listed ones
    float DoneRatio() const;
    float ShownGauge() const;  // as the player saw it last in this round
    void RememberGauge(float width) const;

    float FullGauge() const;

    static bool IsFinal(const ServerStatics::SkinCollectReward& reward);
    void SetRewardIcons();
    void SetHotTimeMode(bool isOn);
    Routine Co_Timer();
    Routine Co_HotTimer();
    Routine Co_SetGage();
    Routine Co_GetMissionClearReward(int reward_id);
    void StartFinalMission();
    void IntroduceSeasonOffer();
    void ShowFinalReward() const;

    Ref<MissionEventRewardIcon> OBJ_rewardIcon;  // of the first reward; the others are copies
    Ref<Image> IMG_title;
    Ref<Button> BTN_close, BTN_final_reward, BTN_hottime, BTN_info;
    Ref<Label> TXT_hottime, TXT_point, TXT_remainTime, TXT_title;
    Ref<RectTransform> RT_gage, RT_mission_gage_bg;
    Ref<PopupMissionEventTableView> _tableView;

    ServerStatics::PermanentEvent _event;
    std::vector<std::shared_ptr<ServerStatics::EventMission>> _missionList;
    std::vector<Ref<MissionEventRewardIcon>> _rewardIconList;
    std::deque<DueReward> _rewardList;
    bool _isRewardProcess = false;
    RoutineHandle _hotTimer;
};

// The same for Lantern Wood.
class PopupHalloween19 : public PopupMissionEvent {
public:
    EventHelper::MissionEvent& Event() const override;
    void ShowDetail() const override;

protected:
    void PlayCharacter() override;

private:
    static constexpr float SECONDS_BETWEEN_GESTURES = 10;
    Routine Co_SpineAnim();
};
