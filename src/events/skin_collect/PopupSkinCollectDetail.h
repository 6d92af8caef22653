/*
 * Declares a base popup that does all the work and three subclasses that differ in nothing but the
 * event they return. What the base shows follows from that event's name.
 */
#pragma once

#include "events/shared/WayToStage.h"
#include "ui/popup/QorPopup.h"

class Button;
class Label;
namespace EventHelper {
class SkinCollect;
}

// Tells how the points of a feast are won, and leads to the player's next stage.
class PopupSkinCollectDetail : public QorPopup {
public:
    void OnButtonEvent(Button& inButton) override;
    void Describe(Fields& field) override;

protected:
    // Asked during PrevOpen already, so an override has to be able to answer before the popup is
    // open.
    virtual EventHelper::SkinCollect& Event() const = 0;

    void PrevOpen() override;
    void PostClose() override;

private:
    Ref<Button> BTN_close, BTN_confirm;
    Ref<Label> TXT_content, TXT_confirm, TXT_title;
    WayToStage _toStage;
};

class PopupSpringDetail : public PopupSkinCollectDetail {
    EventHelper::SkinCollect& Event() const override;
};

class PopupChristmasDetail : public PopupSkinCollectDetail {
    EventHelper::SkinCollect& Event() const override;
};

class PopupHalloweenDetail : public PopupSkinCollectDetail {
    EventHelper::SkinCollect& Event() const override;
};
