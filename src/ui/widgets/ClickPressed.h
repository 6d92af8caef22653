#pragma once

#include <functional>

#include "engine/interface/Pointer.h"
#include "engine/objects/Component.h"
#include "engine/values/EnumNames.h"

// On a button: held down, it goes on counting, faster and then in larger steps.
class ClickPressed : public Component, public IPointerDown, public IPointerUp, public IPointerExit {
public:
    enum class EType { none, up, down };
    using DelegateChangePoint = std::function<void(int point)>;

    DelegateChangePoint OnPointUp, OnPointDown;  // with the step; the type says which of them is called

    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override { _isHeld = false; }
    void OnPointerExit(const PointerEvent&) override { _isHeld = false; }
    void Describe(Fields& field) override;

protected:
    void Update() override;
    void OnDisable() override { _isHeld = false; }

private:
    // Seconds between two steps, of which each is shorter than the one before.
    static constexpr float PRESS_START_TIME = 0.4f, PRESS_SHORTEST_TIME = 0.1f, PRESS_TIME_STEP = 0.1f;
    static constexpr int CLICKS_PER_POINT = 11;

    void Report();

    EType _type = EType::none;
    int _startPoint = 1;  // the first step's size, and how much the steps grow by
    int _point = 1;
    int _clickCount = 0;  // clicks since the step last grew
    float _pressTimeLimit = PRESS_START_TIME, _pressTime = 0;
    bool _isHeld = false;
};

constexpr EnumNames NamesOf(ClickPressed::EType) { return MembersOf<ClickPressed::EType>(); }
