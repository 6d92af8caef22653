#pragma once

#include <memory>

#include "engine/motion/Tween.h"
#include "stage/display/grid/UIGridButtonBase.h"

namespace ServerStatics {
struct PermanentEvent;
}

// Shows Quillon's present quest in a balloon. It leaves when the event ends or the battery is full.
class UIGridButtonQuillon : public UIGridButtonBase {
public:
    void StartGridButton(UIGridButtonParent& row) override;
    void UpdateInfo() override;
    bool IsDisable() const override { return remainTime < 0; }

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void OnEnable() override;

private:
    static constexpr float ICON_Y = -30;
    static constexpr double POP_TIME = 0.25, READING_TIME = 1;

    Ref<Image> IMG_questIcon, IMG_questOptionIcon;
    Ref<Label> TXT_questTitle;
    Ref<Transform> RT_balloon;
    std::shared_ptr<ServerStatics::PermanentEvent> _run;
    int remainTime = 0;  // seconds
    Tween sequence;      // as long as the balloon shows
};
