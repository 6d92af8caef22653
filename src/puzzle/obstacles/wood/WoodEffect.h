#pragma once

#include <functional>
#include <string_view>

#include "core/QORBehaviour.h"

class Animator;
class SpriteRenderer;

// One level that breaks off a crate. It shows the level that goes and the one that comes next.
class WoodEffect : public QORBehaviour {
public:
    void Display(int cell, int oldType, int newType, std::function<void()> onShown);  // in place of what it shows
    void DisplayForCaching();  // off screen, so that the first one doesn't stall
    void Clear();

    void Describe(Fields& field) override;

private:
    static constexpr float SECONDS = 2;

    void DisplayRemovalEffect() { PlayEffect("FX1_blockwall1_woodbox_explode1"); }
    void DisplayExplodeEffect() { PlayEffect("FX1_blockwall1_woodbox_explode2"); }
    void PlayEffect(std::string_view state);

    Ref<Animator> _animator;
    Ref<SpriteRenderer> _mainImage, _nextLevelImage;
};
