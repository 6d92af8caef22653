#pragma once

#include <vector>

#include "data/statics/Setting.h"
#include "engine/motion/Tween.h"
#include "ui/popup/OrderData.h"
#include "ui/popup/QorPopup.h"

class AllClearRewardIcon;
class Image;
class Label;
class RectTransform;
class Skeleton;

// What a search for Wendel has brought: the rewards jump into a row, wait for a tap, and fly to their counters. It
// grants nothing.
class PopupWendelReward : public QorPopup {
public:
    enum class EParam {
        S_REWARD_ITEM_IDS,          // "1:0:100,5:0:3"
        B_UPDATE_FROM_SERVER_DATA,  // the player has them already
        B_IS_FIND_WENDEL,           // shows the finder's reward too
    };

    void OnClick() { _waitsForTouch = false; }
    void OnButtonEvent(Button&) override { OnClick(); }
    void OnAndroidBackbutton() override { OnClick(); }
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PrevClose() override;
    void PostClose() override;

private:
    static constexpr int ICON_ORDER = 15;  // above the popup
    static constexpr size_t MOST_FULL_SIZED = 3;

    void FillIcons();
    void ShowFinderReward();
    Routine Co_Present();
    void ShowEffects(bool show);
    void SetTouchTextEnable(bool b);
    bool IsOwned() const { return GetParam<bool>(EParam::B_UPDATE_FROM_SERVER_DATA); }

    Ref<RectTransform> OBJ_WendelReward, RT_IconLayoutGroup;
    Ref<Transform> RT_itemStartPos;
    Ref<Image> IMG_wendel_reward;
    Ref<Label> TXT_wendel_reward, TXT_touchInput;
    Ref<AllClearRewardIcon> _icon_ori;  // copied for each reward
    std::vector<OrderData> _effects;
    Ref<Skeleton> m_spine;

    std::vector<Ref<AllClearRewardIcon>> rewardIconList;
    bool _waitsForTouch = false;
    Tween _touchBlink;
};
