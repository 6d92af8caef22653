#pragma once

#include "core/QORBehaviour.h"

class Label;

// Tells the cell of the world map under the pointer, and whether anybody can walk there. It is off until it is asked
// for.
class MousePositionText : public QORBehaviour {
public:
    void Describe(Fields& field) override;

protected:
    void Awake() override { gameObject->SetActive(false); }
    void Update() override;

private:
    Ref<Label> text;
};
