#pragma once

#include "ui/popup/QorPopup.h"

// The system's game service in developers' builds, and its page of achievements: a medal for each, a lock until the
// game has reported it.
class PretendGameServices : public QorPopup {
public:
    static void Install();

    void OnButtonEvent(Button&) override { Close(); }
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    Ref<GameObject> OBJ_medals;
};
