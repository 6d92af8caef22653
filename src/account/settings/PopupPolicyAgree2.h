#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class Image;

// Asks for access to the device's storage, for stores that want this before the first start. It closes only when the
// system has granted it.
class PopupPolicyAgree2 : public QorPopup {
public:
    // All of its answer.
    static constexpr const char* PARAM_KEY_CLICK_BUTTON = "Clicked_Button";
    static constexpr const char* PARAM_KEY_CLICK_AGREE = "Agree";

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override {}
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    static constexpr const char* PERMISSION = "android.permission.READ_EXTERNAL_STORAGE";
    static constexpr float SECONDS_TO_SEE_THE_MARKS = 0.5f;

    void ShowMarks(bool areShown);
    static void OnDetailBtnClicked();
    Routine Co_Agree();

    Ref<Image> _imgAgree, _imgAgreeAll;
    Ref<Button> _btnAgree, _btnDetail, _btnAgreeAll;
    RoutineHandle _agreeing;
};
