#pragma once

#include <vector>

#include "core/QORBehaviour.h"
#include "engine/drawing/Sprite.h"
#include "engine/values/EnumNames.h"

// One layer of the stage's background, and the sheet of pictures that it is painted with.
class InGameBGSpriteImporter : public QORBehaviour {
public:
    enum class ELayer { BOARD_TILES, BACKGROUND };

    void InitData();  // for the background that the stage has now
    const std::vector<Ref<Sprite>>& Sprites() const { return _sprites; }

    void Describe(Fields& field) override;

private:
    std::string GetFilePath() const;

    ELayer _type = ELayer::BOARD_TILES;
    std::vector<Ref<Sprite>> _sprites;
};

inline constexpr EnumName BACKGROUND_LAYERS[] = {{"boardTiles", InGameBGSpriteImporter::ELayer::BOARD_TILES},
                                                 {"background", InGameBGSpriteImporter::ELayer::BACKGROUND}};
constexpr EnumNames NamesOf(InGameBGSpriteImporter::ELayer) { return BACKGROUND_LAYERS; }
