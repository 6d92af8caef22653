#pragma once

// A component for an animal that lives inside a building's template. The world object passes these on to it.
class IStationaryAnimal {
public:
    virtual ~IStationaryAnimal() = default;
    virtual void OnTouchSKA() = 0;  // the object was tapped
    virtual void CheckArea(bool isOpened) = 0;
};
