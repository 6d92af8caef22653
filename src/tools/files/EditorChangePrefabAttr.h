#pragma once

#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/drawing/Sprite.h"
#include "engine/values/OrderedMap.h"

class Material;
class SpriteRenderer;

// Shows all templates of a folder with the sprites of the same names from another sheet, and with its material: what an
// artist looks at before a set of pictures is exchanged.
class EditorChangePrefabAttr : public QORBehaviour {
public:
    void ChangePrefabSpritePath();  // loads the templates, and changes them
    void OnClicked() { ChangeSprite(); }
    void ChangeSprite();

    void Describe(Fields& field) override;

    std::string _prefabPath;  // a folder of templates
    std::string _imagePath;   // a sheet of sprites, and the name of their material

private:
    struct Look {
        OrderedMap<std::string, Ref<Sprite>> sprites;  // by name
        Ref<Material> plain, additive;
    };
    static bool Change(SpriteRenderer& renderer, const Look& look);  // false when it is left alone

    std::vector<Ref<GameObject>> _gameObjects;
};
