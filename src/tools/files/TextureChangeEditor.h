#pragma once

#include <string>
#include <vector>

#include "core/QORBehaviour.h"

class Image;
class Label;

// Holds the folders between which an artist moves textures. The work itself is done outside the game.
class TextureChangeEditor : public QORBehaviour {
public:
    void Describe(Fields& field) override;

    Ref<Image> IMG_gage;
    Ref<Label> TXT_gage, TXT_content;
    std::string Prefab_path = "Assets/PetaluneResources/Objects/Worlds/World1/Common/Prefabs";
    std::string Resource_path = "Assets/PetaluneResources/Objects/Worlds/World1_1_1/";
    std::string Delete_path = "Assets/PetaluneResources/Objects/Worlds/World1_1_1/";
    std::string animPath = "Assets/PetaluneResources/Objects/Worlds/World1/Common/Animations_2";
    std::vector<Ref<GameObject>> parentObjs;
    bool isClickable = true;

protected:
    void Awake() override { isClickable = false; }
};
