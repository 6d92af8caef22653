#pragma once

#include <vector>

#include "data/ItemIdsData.h"
#include "ui/popup/PanelBase.h"

class Image;
class Label;
class PanelLevelUpBubble;
class ParticleSystem;
class Skeleton;

// A box at the side of the level-up gauge. Its button shows for a moment what is in it.
class PanelLevelUpReward : public PanelBase {
public:
    void Setup(int stageCount, std::vector<ItemIdsData> inRewards, bool isRewarded);
    void SetRewarded();  // it opens
    Vector3 RewardPosition() const;

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    void OnBoxEvent(const std::string& event);

    Ref<Image> IMG_background, IMG_check;
    Ref<Button> BTN_info;
    Ref<Label> TXT_stage;
    Ref<Skeleton> box;
    Ref<ParticleSystem> rewardParticle;
    std::vector<ItemIdsData> rewards;
    Ref<PanelLevelUpBubble> bubble;
};
