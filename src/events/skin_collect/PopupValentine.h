#pragma once

#include <functional>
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

// The rewards of a feast along a gauge of the player's points. The cells stand above it, as far apart as it grows from
// one to the next.
class PopupValentine : public QorPopup {
public:
    virtual EventHelper::SkinCollect& Event() const;
    int RaceID() const;
    virtual void OnCollecting() const {}  // the player has tapped a reward's button

    void Refresh();  // a reward was taken
    // Gives the player a step's reward, and shows it with that page of PopupAngelReward.
    void Take(const EventHelper::SkinCollect::Step& step, Parameters page,
              std::function<void(PopupValentine& popup)> onClosed);
    void TakeItems(const EventHelper::SkinCollect::Step& step);
    // Says beside a cell what its reward needs; the animation is a state of the balloon.
    void RefreshBalloonPos(const char* animation, int points, PrefabValentineCell& child);

    void OnButtonEvent(Button& inButton) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;

    virtual void ShowFinalReward(const EventHelper::SkinCollect::Step&, int /*points*/) {}
    virtual bool IsUpper(int /*place*/) const { return true; }
    virtual RectTransform& RowOf(int /*place*/) const { return *RT_LayoutGrid_Upper; }
    // The gauge when so many rewards are reached; with a fraction for the way to the next.
    virtual float GaugeWidth(float reached, int /*rewards*/) const { return reached * GAGE_PER_UNIT; }

    Ref<RectTransform> RT_LayoutGrid_Upper;
    std::shared_ptr<ServerStatics::PermanentEvent> _event;  // null when it was opened after the feast

private:
    static constexpr float GAGE_PER_UNIT = 122;

    void SetPrefabCells();
    void SetGage();
    Routine Co_Timer();

    Ref<Button> BTN_play, BTN_close;
    Ref<Label> TXT_play, TXT_remainTime, TXT_title, TXT_next_goal, TXT_point, TXT_says;
    Ref<RectTransform> RT_gage, RT_balloon;
    Ref<PrefabValentineCell> m_prefab;
    Ref<Skeleton> m_spine;
    OrderedMap<int, Ref<PrefabValentineCell>> prefabs;  // by their places on the gauge
    NextStage _nextStage;
};

// The rewards stand above and below the gauge in turns. The last one is a look, and has a story.
class PopupWedding : public PopupValentine {
public:
    EventHelper::SkinCollect& Event() const override;
    void OnCollecting() const override { Event().ClearRewardPopup(); }  // an arrival on the map shows what is left
    void OnButtonEvent(Button& inButton) override;
    void Describe(Fields& field) override;

private:
    static constexpr float FIRST_MARK = 38, LAST_MARK = 730;  // on the gauge

    void PrevOpen() override;
    void ShowFinalReward(const EventHelper::SkinCollect::Step& step, int points) override;
    bool IsUpper(int place) const override { return place % 2 == 1; }
    RectTransform& RowOf(int place) const override {
        return IsUpper(place) ? *RT_LayoutGrid_Upper : *RT_LayoutGrid_Under;
    }
    float GaugeWidth(float reached, int rewards) const override;
    void GetFinalReward();

    Ref<RectTransform> RT_LayoutGrid_Under;
    Ref<Button> BTN_getReward;
    Ref<GameObject> OBJ_final_lock;  // with the points that it takes
    Ref<Image> IMG_final_reward, IMG_final_done;
    Ref<Label> TXT_final_reward_name, TXT_final_lock;
    EventHelper::SkinCollect::Step finalData;
};
