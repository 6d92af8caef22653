#pragma once

#include "storage/Stored.h"
#include "ui/popup/QorPopup.h"

class Animator;
class Button;
class Image;

// Asks a player who links an account to agree to the terms of service and the privacy policy. Only "agree to all"
// counts, and only once the game server has recorded it. One that can't be reached, or whose disk is full, holds
// nobody: it hears of the agreement with the next pull of the player's state.
class PopupPolicyAgree : public QorPopup {
public:
    enum class EParam { B_AGREE };                                                         // the answer
    static constexpr PlayerValue<bool> UNSENT{"QOR.UnsentAgreement", EOnce::THE_DEVICES};  // until the server knows

    void OnButtonEvent(Button& button) override;
    void Exit() override;                 // refuses; locked while the agreement is being recorded
    void OnAndroidBackbutton() override;  // leaves the game, and the question open
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    static constexpr float SECONDS_UNTIL_ARMED = 0.3f;  // a tap that was meant for something else agrees to nothing
    static constexpr float SECONDS_UNTIL_SIGN = 3;      // that the game waits

    void FlipMark(Image& mark);
    void ShowMarks(bool areShown);
    void OnAgree_All_BtnClicked();
    void OnRecorded(bool isSuccess);

    Ref<Image> _imgAgree1, _imgAgree2, _imgAgreeAll;
    Ref<Button> _btnAgree1, _btnAgree2, _btnAgreeAll, _btnDetail1, _btnDetail2, _btnClose;
    Ref<GameObject> OBJ_waiting, OBJ_sign;
    Ref<Animator> Spinner;
    bool _next = false;   // armed
    bool _agree = false;  // the request is under way, or has succeeded
};
