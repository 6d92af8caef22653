#pragma once

#include "events/mission_event/MissionEvent.h"
#include "events/shared/NextStage.h"
#include "ui/popup/QorPopup.h"

class Button;
class Image;
class Label;

// How points are earned, and that they count double while the hot time runs. It leads to the player's next stage.
class PopupSummerDetail : public QorPopup {
public:
    void OnButtonEvent(Button& inButton) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostClose() override;

private:
    virtual EventHelper::MissionEvent& Event() const;

    void SetHotTimeMode(bool isHottimeEvent);
    Routine Co_HotTimer();

    Ref<Image> IMG_base;
    Ref<Button> BTN_close, BTN_confirm;
    Ref<Label> TXT_content, TXT_remainTime, TXT_title;
    NextStage _nextStage;
    RoutineHandle _coHotTimer;
};

class PopupHalloween19Detail : public PopupSummerDetail {
    EventHelper::MissionEvent& Event() const override;
};
