/*
 * Shows a notice with an animation that waits for the popup to be open, and closes on a press of
 * any button it is told of.
 */
#include "social/hearts/PopupHeartFull.h"

#include "engine/interface/Button.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(PopupHeartFull);

void PopupHeartFull::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_confirm, m_spine);
}

void PopupHeartFull::PrevOpen() {
    QorPopup::PrevOpen();
    // Holds the animation at its start until PostOpen lets it run.
    m_spine->timeScale = 0;
    m_spine->Play("start1");
    m_spine->Queue("idle1", true);
}

void PopupHeartFull::PostOpen() {
    QorPopup::PostOpen();
    m_spine->timeScale = 1;
}

void PopupHeartFull::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    Close();
}
