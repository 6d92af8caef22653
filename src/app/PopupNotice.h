#pragma once

#include "engine/interface/Button.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "ui/popup/QorPopup.h"

// Shows the notice whose id is the parameter "event_id".
// Not built: notices
class PopupNotice : public QorPopup {
public:
    Ref<Button> BTN_close;

    void Describe(Fields& field) override {
        QorPopup::Describe(field);
        field("BTN_close", BTN_close);
    }
    void OnButtonEvent(Button&) override { Exit(); }
};

inline const bool knowsPopupNotice = ComponentClasses::Add<PopupNotice>("PopupNotice");
