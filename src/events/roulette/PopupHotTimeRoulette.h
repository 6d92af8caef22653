#pragma once

#include <string>

#include "ui/popup/QorPopup.h"

class HotTimeRoulette;

// A wheel that the player may spin once in each of its hot times. The prize is theirs as soon as the wheel turns, also
// without a network.
class PopupHotTimeRoulette : public QorPopup {
public:
    static int GetUsableEventId();  // the row of permanent_event with a spin left, or -1
    static bool CheckUsable() { return GetUsableEventId() >= 0; }

    void OnSpin();
    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void PrevOpen() override;
    void PostOpen() override;
    void PrevClose() override;

private:
    void ProcessSpin(int inEventId);
    void DrawReward(int eventId);
    void ShowReward();
    void TellExpired(const std::string& title = {});
    void PutCharacterAbove(const QorPopup& popup);

    Ref<HotTimeRoulette> _roulette;
    Ref<GameObject> _btnExit;    // gone from the spin on
    std::string _rewardItemIds;  // "1:0:100,5:0:3"; "" when nothing was won
};
