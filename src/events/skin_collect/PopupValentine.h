#pragma once

#include <memory>
#include <string>

#include "engine/values/OrderedMap.h"
#include "events/shared/NextStage.h"
#include "events/skin_collect/SkinCollect.h"
#include "ui/popup/QorPopup.h"

class Animator;
class Button;
class Image;
class Label;
class PrefabValentineCell;
class RectTransform;
class Skeleton;

// The rewards of a feast along a gauge of the player's points. The cells stand as far apart as the gauge grows from one
// to the next.
class PopupValentine : public QorPopup {
public:
    virtual EventHelper::SkinCollect& Event() const;
    int RaceID() const;

    void Refresh();                                                  // a reward was taken
    void RefreshBalloonPos(int points, PrefabValentineCell& child);  // says there what its reward needs

    void OnButtonEvent(Button& inButton) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;

    virtual void ShowFinalReward(const EventHelper::SkinCollect::Step&, bool /*isDue*/) {}
    std::shared_ptr<ServerStatics::PermanentEvent> _event;  // null when it was opened after the feast

private:
    static constexpr float GAGE_PER_UNIT = 122, GAUGE_HEIGHT = 26;

    void SetPrefabCells();
    void SetGage();
    Routine Co_Timer();

    Ref<Button> BTN_play, BTN_close;
    Ref<Label> TXT_play, TXT_remainTime, TXT_title, TXT_next_goal, TXT_point;
    Ref<RectTransform> RT_gage, RT_LayoutGrid_Upper, RT_balloon;
    Ref<PrefabValentineCell> m_prefab;
    Ref<Skeleton> m_spine;
    OrderedMap<int, Ref<PrefabValentineCell>> prefabs;  // by their places on the gauge
    NextStage _nextStage;
};

// The last reward is a look, and has a story.
class PopupWedding : public PopupValentine {
public:
    EventHelper::SkinCollect& Event() const override;
    void OnButtonEvent(Button& inButton) override;
    void Describe(Fields& field) override;

private:
    void PrevOpen() override;
    void ShowFinalReward(const EventHelper::SkinCollect::Step& step, bool isDue) override;
    void GetFinalReward();

    Ref<Button> BTN_getReward;
    Ref<Image> IMG_final_reward, IMG_final_done;
    Ref<Label> TXT_final_reward, TXT_final_reward_name, TXT_getReward;
    EventHelper::SkinCollect::Step finalData;
};
