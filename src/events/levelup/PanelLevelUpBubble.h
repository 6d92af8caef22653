#pragma once

#include <vector>

#include "data/ItemIdsData.h"
#include "ui/popup/PanelBase.h"

class Image;
class Label;
class RectTransform;

// Takes the place of the level-up gauge for a moment, and lists up to three things that are in one of its boxes.
class PanelLevelUpBubble : public PanelBase {
public:
    void Setup(const std::vector<ItemIdsData>& items);

    void Describe(Fields& field) override;

protected:
    void Awake() override;
    float liveDuration() const override { return 1.5f; }

private:
    static constexpr float sizeUnit = 100;  // of each thing

    Ref<Image> IMG_background, IMG_reward1, IMG_reward2, IMG_reward3;
    Ref<Label> TXT_reward1, TXT_reward2, TXT_reward3;
    Ref<RectTransform> RT_root;
};
