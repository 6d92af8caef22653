#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class Label;

// A text with a title and one or two buttons. SimplePopup shows it.
class PopupSimple : public QorPopup {
public:
    enum class EButtonType { OK, OK_Exit, Yes_No };
    enum class ESoundType { normal, fail };

    // What its parameters say. Texts may be text keys; the answer is a flag under "result".
    static constexpr const char* TEXT = "text";
    static constexpr const char* BUTTON_TYPE = "buttonType";
    static constexpr const char* TITLE = "titleText";
    static constexpr const char* YES = "yesButtonText";
    static constexpr const char* NO = "noButtonText";
    static constexpr const char* SOUND_TYPE = "soundType";
    static constexpr const char* RESULT = "result";

    enum class EAnswer { NONE, YES, NO };
    static constexpr const char* FOR_GOOD = "forGood";  // the answer that can't be taken back

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void OnYes();
    void OnNo();

    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    void Write(const Ref<Label>& label, const char* key, const char* otherwise);
    void SetFinal(EAnswer answer);
    static void PlayCancelSound();

    Ref<GameObject> OBJ_title;
    Ref<Button> BTN_close, BTN_yes, BTN_no, BTN_confirm;
    Ref<Label> TXT_content, TXT_title, TXT_yes, TXT_no;
};
