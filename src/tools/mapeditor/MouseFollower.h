#pragma once

#include "core/QORBehaviour.h"

class Label;

// Moves its object to where the pointer is in the world, and tells the place and the cell of a scene whose map lies
// about its middle.
class MouseFollower : public QORBehaviour {
public:
    Vector3 Position() const { return transform->Position(); }
    void SetPosition(Vector3 position) { transform->SetPosition(position); }

    void Describe(Fields& field) override;

protected:
    void Update() override;

private:
    Ref<Label> text;
};
