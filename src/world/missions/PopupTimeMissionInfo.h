#pragma once

#include <memory>
#include <string>

#include "engine/values/DateTime.h"
#include "ui/popup/QorPopup.h"

class Image;
class Label;
class Skeleton;
namespace ServerStatics {
struct Mission;
}

// How long a mission still takes, and what it costs to finish it now. Its opener plays the mission or opens the shop.
class PopupTimeMissionInfo : public QorPopup {
public:
    enum class EParam {
        S_MISSION_ID,
        S_COMPLETE_MISSION_ID,  // the answer when it is to be completed now
        B_NOT_ENOUGH_BILL,      // the answer when the player lacks the coins
    };

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PrevClose() override;

private:
    void SetUI(const std::string& inMissionId);
    Routine UpdateIcon(DateTime completeTime);
    void OnPayForBill();
    Routine Co_FadeOutCash();
    void ExitWithMission();

    Ref<GameObject> OBJ_cashFadeOut;
    Ref<Image> IMG_missionIcon;
    Ref<Button> BTN_close, BTN_buy, BTN_complete;
    Ref<Label> TXT_content, TXT_remainTime, TXT_price, TXT_cash_fade;
    Ref<Skeleton> m_spine;

    std::shared_ptr<ServerStatics::Mission> _mission;
    int _currentBillCount = 0;  // the price that is shown
    RoutineHandle _countdown;
    bool isFadeoutAnim = false;  // the player has paid
};
