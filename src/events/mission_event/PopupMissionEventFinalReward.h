#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class Image;

// A picture, large: what waits at the end of an event's world, or one that stands on the map. A tap closes it.
class PopupMissionEventFinalReward : public QorPopup {
public:
    enum class EParam {
        bundle,  // its id; "pictures" without it
        sprite_name,
    };

    void OnButtonEvent(Button& inButton) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    Ref<Image> IMG_picture;
    Ref<Button> BTN_close;
};

class PopupHalloween19FinalReward : public PopupMissionEventFinalReward {};
