#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "data/ItemIdsData.h"
#include "engine/Math.h"
#include "engine/objects/Component.h"

class Animator;
class Canvas;
class Image;
class Label;
class ParticleSystem;

// One reward of a reward popup: its picture and its count, which jump into their place and later fly to a counter. Only
// its body flies; the icon's own place stays where the popup has put it.
class AllClearRewardIcon : public Component {
public:
    void SetIcon(std::string_view rewardText);  // the first of "1:0:100,5:0:3"
    // Something that is no item; its rewardData is a placeholder.
    void SetIcon(const std::string& name, Ref<Sprite> sprite);
    void SetIcon(std::string_view nameKey, const std::string& pictureAddress);
    const ItemIdsData& rewardData() const { return _rewardData; }  // of the kind 0 while it is empty

    void SetIconSize(Vector2 size);
    void SetTextSize(int size);
    void SetLayerOrder(std::string_view sortingLayerName, int sortingOrder);

    // Kept for the popup, until the next SetIcon.
    void SetDestination(Vector3 position, float size);
    bool HasDestination = false;
    Vector3 DestPosition;
    float DestSize = 0;

    // Between points of the world: slowly and level at first, then fast and upright. The callback may be empty.
    void SendTo(std::function<void()> onArrived, Vector2 start, Vector2 end, float startScale, float endScale,
                float seconds);
    void PlayCreationAnimation();
    void PlayMovingAnimation();
    void PlayHitAnimation();

    void EnableTextCount();   // fades in
    void DisableTextCount();  // fades out
    void HideText();

    void Describe(Fields& field) override;

private:
    static constexpr int PLACEHOLDER_KIND = 9999999;

    void SetReward(const ItemIdsData& reward);
    void SetCaption(const std::string& words);
    Routine Co_Send(std::function<void()> onArrived, Vector2 start, Vector2 end, float startScale, float endScale,
                    float seconds);

    Ref<Canvas> _canvas;
    Ref<Image> _icon;
    Ref<ParticleSystem> _hitParticle;
    Ref<GameObject> _body;
    Ref<Label> _textCount;
    Ref<Animator> _animator;
    ItemIdsData _rewardData;
};
