#pragma once

#include <vector>

#include "engine/motion/Tween.h"
#include "ui/popup/I_IgnoreCharaterVisiblity.h"
#include "ui/popup/OrderData.h"
#include "ui/popup/QorPopup.h"
#include "ui/rewards/RewardShow.h"

class AllClearRewardIcon;
class Label;
class ParticleSystem;
class RectTransform;
class Skeleton;
struct ItemIdsData;

// Shows over the whole screen what the player is given: the rewards jump into a row, wait for a tap, fly to their
// counters, and it closes. It grants nothing; its caller does, before or afterwards.
class PopupSubtitleMissionAllClear : public QorPopup, public I_IgnoreCharaterVisiblity {
public:
    enum class EParam {
        S_REWARD_ITEM_IDS,          // "1:0:100,5:0:3"; what finds no slot isn't shown
        V_ITEM_APPEAR_POS,          // a Vector3 of the world from which they jump; zero for the template's
        B_UPDATE_FROM_SERVER_DATA,  // the player has them already
        B_ANGEL_DISABLE,            // without the three friends
        B_SLOW_SPEED,
        S_REWARD_CUSTOM_ITEM_IDS,  // "TEXT_KEY,picture address", in place of items
        S_TITLE,                   // a text key
        B_STAYS_DARK,              // what comes next is dark, too: it closes once they have landed
    };

    void OnClick();
    void OnButtonEvent(Button&) override { OnClick(); }
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PrevClose() override;
    void PostClose() override;

private:
    enum class EStep { START, APPEAR_WITH_ITEMS, WAIT_FOR_TOUCH_SCREEN, SEND_WITH_ITEMS, FINISH };

    static constexpr int ICON_ORDER = 15;  // above the popup
    static constexpr float ICON_SPACE = 200;
    static constexpr float ROW_WIDTH = 1100, ROOM_FOR_FRIENDS = 700;

    std::vector<ItemIdsData> Rewards() const;  // in the order of the row
    void FillIcons();
    Routine Co_Present();
    float FlightTime() const { return GetParam<bool>(EParam::B_SLOW_SPEED) ? 1 : RewardShow::FLIGHT_TIME; }

    void StartCharacters();
    void ShowEffects(bool show);
    void ShowHint(bool show);

    Ref<Label> TXT_Title, TXT_touchInput;
    Ref<RectTransform> RT_itemStartPos, _row;
    std::vector<Ref<AllClearRewardIcon>> _icons;
    std::vector<OrderData> _effects;
    Ref<Skeleton> m_skeleton_tobble, m_skeleton_quenby, m_skeleton_pibbo;
    Ref<ParticleSystem> particle;

    EStep _step = EStep::START;
    std::vector<Ref<AllClearRewardIcon>> _shown;
    Tween _touchBlink;
};
