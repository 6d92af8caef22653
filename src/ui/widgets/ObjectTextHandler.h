#pragma once

#include <string>

#include "core/QORBehaviour.h"

class Label;

// Writes on a thing of the world.
class ObjectTextHandler : public QORBehaviour {
public:
    void SetText(std::string text);
    void Describe(Fields& field) override;

private:
    Ref<Label> _textMesh;
};
