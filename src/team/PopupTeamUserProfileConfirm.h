#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class Image;
class Label;

// Shows players the name and the picture that they have chosen, as their team will see them. It is given what
// PopupTeamUserProfile answers.
class PopupTeamUserProfileConfirm : public QorPopup {
public:
    static constexpr const char* RESULT = "result";  // the answer: true when they like it

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    void SetData();

    Ref<Button> BTN_close, BTN_ok, BTN_cancel;
    Ref<Label> TXT_nickName;
    Ref<GameObject> OBJ_profile;
    Ref<Image> IMG_profile_bg, IMG_profile;
};
