#pragma once

#include "engine/platform/Adverts.h"
#include "ui/popup/QorPopup.h"

class Button;
class Image;
class Label;

// Stands for an advert in developers' builds. Whoever closes it before its time is up gets no reward.
class PopupPretendAdvert : public QorPopup {
public:
    static constexpr float LENGTH = 5;  // seconds

    Adverts::Listener report;  // set before it opens

    void OnButtonEvent(Button&) override { Exit(); }
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void OnDestroy() override;  // also when the return to the title sweeps it away

private:
    Routine Co_Run();

    Ref<GameObject> OBJ_running;
    Ref<Image> IMG_gauge;
    Ref<Label> TXT_desc, TXT_seconds;
    Ref<Button> BTN_close, BTN_confirm;
};
