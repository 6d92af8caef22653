#pragma once

#include "ui/popup/QorPopup.h"

class Image;
class Label;

// Asks whether the player really leaves the stage, and shows what they would lose.
class PopupInGameExit : public QorPopup {
public:
    enum class EParam { CONTINUE, RESTART, EXIT };  // the answer; whoever quits gets RESTART
    static constexpr const char* RESULT_PARAM_KEY = "RESULT_PARAM_KEY";

    // For a live event's warning, which takes the place of the goals.
    Ref<GameObject> Warn(const char* templatePath);

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override { Answer(EParam::CONTINUE); }
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    void SetContents();
    void Answer(EParam answer);

    Ref<GameObject> OBJ_pibbo;
    Ref<Image> IMG_heart_icon;
    Ref<Button> BTN_close, BTN_quit, BTN_continue;
    Ref<Label> TXT_title, TXT_contents;
    Ref<Transform> RT_MissionBlocks;
};
