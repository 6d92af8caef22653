#pragma once

#include "engine/Math.h"
#include "engine/objects/Component.h"

// The outline that a template of a bundle gives itself.
class AssetBundlePrefabData : public Component {
public:
    Rect Edge() const { return _edge; }
    void ResetHalfEdge() { Scale(0.5f); }
    void ResetDoubleEdge() { Scale(2); }

    void Describe(Fields& field) override;

private:
    void Scale(float factor);

    Rect _edge;
};
