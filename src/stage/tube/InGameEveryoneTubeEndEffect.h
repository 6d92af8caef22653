#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class Label;
class Skeleton;

// The card that closes a run, with its likes. A touch or the back key goes on.
class InGameEveryoneTubeEndEffect : public QORBehaviour {
public:
    void Display(bool isNewRecord, int likes, std::function<void()> onTouched);
    void OnTouched();

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void Update() override;

private:
    Routine Co_Display(bool isNewRecord, int likes);
    Routine Co_UpdatePoint(int likes);

    Ref<Label> _txtRank, _txtPoint, TXT_touchInput;
    Ref<Button> _btnTouch;
    Ref<Skeleton> _spineCharacter;
    bool _isTouchable = false;
    std::function<void()> _onTouched;  // once
};
