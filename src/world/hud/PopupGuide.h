#pragma once

#include <vector>

#include "ui/widgets/TouchDetectPopUp.h"

class Image;
class Label;

// Explains one thing of the world map with a picture and a sentence. A tap closes it.
class PopupGuide : public TouchDetectPopUp {
public:
    enum class EParam { TYPE };  // 0 hearts, 1 vases, 2 gold, 3 missions, 4 letters, 5 the story

    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void OnTouched(Vector2) override { Close(); }

private:
    static constexpr int STORY = 5;
    static constexpr float STORY_TEXT_Y = -70;

    std::vector<Ref<Image>> _images;  // one for each type
    Ref<Label> _contents;
};
