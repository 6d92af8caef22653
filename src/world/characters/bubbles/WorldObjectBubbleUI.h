#pragma once

#include <memory>

#include "engine/values/TimeSpan.h"
#include "world/characters/bubbles/BaseBubbleUI.h"

class Label;
class WorldObject;
namespace ServerStatics {
struct Mission;
}

// The clock over a structure whose mission takes time, with the falling price for finishing at once. When the time is
// over it shows a check mark.
class WorldObjectBubbleUI : public BaseBubbleUI {
public:
    void Show(std::function<void()> onClosed, const std::string& missionId);  // of a row that exists
    void OnClick();                                                           // counts as a tap on the structure
    void OnButtonEvent(Button&) override { OnClick(); }

    void Describe(Fields& field) override;

protected:
    void OnEnable() override;
    void Updater(Vector3 cameraPosition) override;

private:
    Routine Co_UpdateIcon();
    void ShowTime(TimeSpan left);

    Ref<GameObject> _body, _timerBG, _checkBG;
    Ref<Image> _timerInnerBG;
    Ref<Transform> _neddle;
    Ref<Label> _textTime, _textCoin;

    std::shared_ptr<ServerStatics::Mission> _mission;
    Ref<WorldObject> _worldObject;  // null while the map has not built it
};
