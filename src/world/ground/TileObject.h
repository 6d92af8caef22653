#pragma once

#include <string>
#include <string_view>

#include "core/QORBehaviour.h"

class IsoTransform;
class Sprite;
class SpriteRenderer;
class WorldObjectManager;

enum class EWorldObjectType { ROAD, BUILDING, CHARACTER, DECORATION };

// One tile by itself, as an editor needs it. The map draws its ground with TileSetObject.
class TileObject : public QORBehaviour {
public:
    void Init(EWorldObjectType inType, std::string id);
    void Init(Ref<WorldObjectManager> manager, EWorldObjectType inType, std::string id);
    void SetGridPosition(Vector2 index) { _gridPos = index; }
    void SetSprite(std::string_view path);  // of the bundle "tiles"; "" for none
    void SetSprite(Ref<Sprite> sprite);
    void SetActive(bool b);

    EWorldObjectType type() const { return _type; }
    const std::string& id() const { return _id; }
    Vector2 IndexGrid() const { return _gridPos; }
    Vector2 GridPos() const { return _gridPos; }
    Ref<IsoTransform> isoTransform() const;
    Ref<SpriteRenderer> Image() const;  // null outside the editor

    void Describe(Fields& field) override;

private:
    Ref<SpriteRenderer> _image;
    std::string _id;
    EWorldObjectType _type = EWorldObjectType::ROAD;
    Vector2 _gridPos;
};
