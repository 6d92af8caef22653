#pragma once

struct PointerEvent;

// The finger that had moved out of a control is over it again. Only heard beside IPointerExit.
class IPointerEnter {
public:
    virtual ~IPointerEnter() = default;
    virtual void OnPointerEnter(const PointerEvent&) = 0;
};
