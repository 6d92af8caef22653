#pragma once

#include <functional>

#include "ui/popup/QorPopup.h"

// Asks whether the player really gives up the free booster that came with an offer.
class PopupInGameLoseFerrow : public QorPopup {
public:
    enum class EParam { TOUCHED_BUTTON };  // true after OK, false after Cancel; every other way out leaves it out

    static void Ask(std::function<void()> onGivenUp);  // without an answer he stays

    void Describe(Fields& field) override;
    void OnButtonEvent(Button& button) override;

protected:
    void PrevOpen() override;

private:
    void Answer(bool letsHimGo);

    Ref<Button> BTN_ok, BTN_cancel;
};
