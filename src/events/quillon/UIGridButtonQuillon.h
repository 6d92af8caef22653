#pragma once

#include <optional>

#include "data/statics/events/PermanentEvent.h"
#include "engine/motion/Tween.h"
#include "stage/display/grid/UIGridButtonBase.h"

namespace ServerStatics {
struct QuillonQuest;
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
    static constexpr float ICONS_WIDTH = 170, ICON_Y = -30;  // two icons overlap where they are wider together
    static constexpr double POP_TIME = 0.25, READING_TIME = 1;

    void SetQuest(const ServerStatics::QuillonQuest& quest);

    Ref<Image> IMG_questIcon, IMG_questOptionIcon;
    Ref<Label> TXT_questTitle;
    Ref<Transform> RT_balloon;
    std::optional<ServerStatics::PermanentEvent> _run;  // a copy: a reply may replace the table
    int remainTime = 0;                                 // seconds
    Tween sequence;                                     // as long as the balloon shows
};
