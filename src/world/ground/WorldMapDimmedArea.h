#pragma once

#include "core/QORBehaviour.h"

class MapData;
class Material;
class MeshRenderer;
class WorldGrid;

// Darkens the ground and the carpets of the areas that are still closed. Structures darken themselves.
class WorldMapDimmedArea : public QORBehaviour {
public:
    void GenerateDimmedArea(const MapData& inMapData, const WorldGrid& inGrid);

    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    static constexpr float GRADIENT_WEIGHT = 0.48f;  // cells

    Ref<Transform> _body, _mesh;  // the mesh is turned and its body flattened, which makes diamonds of its squares
    Ref<MeshRenderer> _meshRenderer;
    Ref<Material> _fillMaterial, _gradientMaterial;
};
