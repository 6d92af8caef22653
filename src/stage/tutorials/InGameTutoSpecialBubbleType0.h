#pragma once

#include "stage/tutorials/InGameTutoBubble.h"

class Sprite;

// A bubble with up to three pictures of blocks or floors below its words.
class InGameTutoSpecialBubbleType0 : public InGameTutoBubble {
public:
    void Show(const InGameTutoSpecialBubbleData& data);

    void Describe(Fields& field) override;

private:
    static Ref<Sprite> GetSprite(int goal);
    static Vector2 GetImagePos(int index, int count);

    Ref<Transform> _imageContainer;
    Ref<Image> _imageTemplate;
};
