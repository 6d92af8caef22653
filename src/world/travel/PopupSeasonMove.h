#pragma once

#include <functional>

#include "ui/popup/QorPopup.h"

class Button;
class Image;
class Label;

// Asks whether the player wants to travel to the other world of the story, and takes them there.
class PopupSeasonMove : public QorPopup {
public:
    enum class E_TYPE { none, move_ep_1to2, move_ep_2to1, move_ep_1to2_for_event, move_ep_2to1_for_event };
    enum class EParam {
        E_CONTENT,   // an E_TYPE; without it the player's world decides
        F_CALLBACK,  // a std::function<void()> for when they agree
    };

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    void SetPopup(E_TYPE type);
    void OnYes();
    static void TakeLeaveOfFirstWorld();

    Ref<Image> IMG_bg;
    Ref<Button> BTN_no, BTN_yes;
    Ref<Label> TXT_content;

    E_TYPE m_type = E_TYPE::none;
    std::function<void()> yesAction;
};
