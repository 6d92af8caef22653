/*
 * Adds a centred row of pictures to the usual bubble. Show lets the base class set up the bubble
 * first, then clones the template once for each goal number, picks its sprite and places it by its
 * index and the number of pictures.
 */
#include "stage/tutorials/InGameTutoSpecialBubbleType0.h"

#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/GameObject.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/stage/MissionData.h"

COMPONENT(InGameTutoSpecialBubbleType0);

void InGameTutoSpecialBubbleType0::Describe(Fields& field) {
    InGameTutoBubble::Describe(field);
    FIELDS(field, _imageContainer, _imageTemplate);
}

void InGameTutoSpecialBubbleType0::Show(const InGameTutoSpecialBubbleData& data) {
    InGameTutoBubble::Show(data);
    _imageContainer->SetLocalPosition({0, GameConfig::BLOCK_HEIGHT - data.size.y / 2, 0});
    const int count = int(data.imageIds.size());
    for (int i = 0; i < count; ++i) {
        const auto image = GameObject::Clone(*_imageTemplate->gameObject, _imageContainer.Get())->GetComponent<Image>();
        image->sprite = GetSprite(data.imageIds[size_t(i)]);
        // A goal without a sprite is hidden but still counts, so the others keep their places.
        image->gameObject->SetActive(bool(image->sprite));
        image->SetNativeSize();
        image->transform->SetLocalPosition(GetImagePos(i, count));
    }
}

// The pictures of floors and hidden objects are named by their own types.
Ref<Sprite> InGameTutoSpecialBubbleType0::GetSprite(int goal) {
    constexpr int FLOOR = MissionData::TYPE_BOARD_TILE_DELTA, HIDDEN = MissionData::TYPE_HIDDEN_OBJ_DELTA;
    // The number in a picture's name is the goal less its delta: HIDDEN + 3 gives hiddenObjects_3.
    return InGameResourceManager::it().GetSprite(goal > HIDDEN   ? Text::Format("hiddenObjects_{0}", goal - HIDDEN)
                                                 : goal >= FLOOR ? Text::Format("boardTiles_{0}", goal - FLOOR)
                                                                 : Text::Format("blocks_{0}", goal));
}

Vector2 InGameTutoSpecialBubbleType0::GetImagePos(int index, int count) {
    // Centred around 0: two pictures lie at -1 and 1 cells, three at -1.5, 0 and 1.5. A single one
    // lies in the middle whatever the step is.
    const float step = count == 2 ? 2.0f : count == 3 ? 1.5f : 0;  // in cells
    return {(float(index) - float(count - 1) / 2) * step * GameConfig::BLOCK_WIDTH, 0};
}
