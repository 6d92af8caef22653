#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class Skeleton;

// Tells the player that they can't take any more hearts now.
class PopupHeartFull : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;

private:
    Ref<Button> BTN_close, BTN_confirm;
    Ref<Skeleton> m_spine;
};
