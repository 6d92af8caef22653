#pragma once

#include "ui/popup/QorPopup.h"

class Label;

// Tells the player how much is about to be downloaded. They can agree, or leave the game.
class PopupDownloadAgree : public QorPopup {
public:
    enum class EParam {
        F_DOWNLOAD_SIZE,  // float, megabytes
        B_GOTO_INGAME,    // they play a stage meanwhile
    };

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    Ref<Button> BTN_yes, BTN_no;
    Ref<Label> TXT_content1, TXT_content2, TXT_content3;
    Ref<Label> TXT_content_ingame1, TXT_content_ingame2;
    Ref<Animator> Boat;
};
