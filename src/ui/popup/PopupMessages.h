#pragma once

#include "engine/Math.h"
#include "engine/objects/Object.h"

class Camera;
class QorPopup;

// What popups publish for the scene below them, which they don't know

// A popup has been opened or has gone. The count is that of all open ones now.
struct MessageOpenedPopup {
    Ref<QorPopup> Popup;
    int CurrentPopupCount;
};
struct MessageClosedPopup {
    Ref<QorPopup> Popup;
    int CurrentPopupCount;
};

// The scene's bars are to follow this popup, the one on top; null when the last one has closed.
struct MessageTopPopup {
    Ref<QorPopup> Popup;
};

// Asks for the camera that may rest while a popup shows a still picture of its view. The receiver fills in the answer.
struct MessageFindBackdrop {
    struct Answer {
        Ref<Camera> camera;
        Color light;  // the colour that the view is lit with
    };
    Answer& answer;

    static Answer Ask();
};
