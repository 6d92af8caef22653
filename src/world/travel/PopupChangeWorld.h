#pragma once

#include <string>

#include "ui/popup/QorPopup.h"

class Button;
class Label;
class PopupChangeWorldTableView;
class RectTransform;

// Lets the player choose the world to travel to: one row of cards for the story's worlds, one for those of events.
class PopupChangeWorld : public QorPopup {
public:
    enum class EParam {
        tuto_target,  // the id of the one world that may be chosen; the popup can't be closed then
    };

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostClose() override;

private:
    static constexpr int MASK_ORDER = 10;  // above the popup

    void MakeRoomForNotch();
    Routine Co_Tutorial();
    bool HoldsThePlayer() const;

    Ref<GameObject> OBJ_mask, OBJ_noEvent;
    Ref<Button> BTN_close;
    Ref<Label> TXT_main_story, TXT_event_story;
    Ref<RectTransform> RT_mainTableView, RT_eventTableView, RT_mask;
    Ref<PopupChangeWorldTableView> _tableView_main, _tableView_event;

    std::string _tutoTarget;
};
