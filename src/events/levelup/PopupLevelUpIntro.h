#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class Skeleton;

// Tamsin invites the player to her homework. Under CLOSED_BY stands the button that closed it.
class PopupLevelUpIntro : public QorPopup {
public:
    static constexpr const char* CLOSED_BY = "CLOSED_BY";
    enum class ClosedBy { CLOSE_BUTTON, CONFIRM_BUTTON };

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override { CloseBy(ClosedBy::CLOSE_BUTTON); }
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;

private:
    void CloseBy(ClosedBy button);

    Ref<GameObject> OBJ_balloon;
    Ref<Button> BTN_close, BTN_confirm;
    Ref<Skeleton> m_spine;
};
