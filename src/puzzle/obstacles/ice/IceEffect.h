#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class Animator;
class SpriteRenderer;

// One piece of ice that breaks, or shines. It lies over its tile and shows the level that goes and the one that
// remains.
class IceEffect : public QORBehaviour {
public:
    void Display(Transform& container, int cell, int oldType, int newType);
    void DisplayIdle(Transform& container, int cell);
    void DisplayForCaching(std::function<void()> onShown);  // off screen, so that the first one doesn't stall
    void Clear();

    void Describe(Fields& field) override;

private:
    void SetPosition(Transform& container, int cell);
    void DisplayEffect(int oldType);
    Routine Co_DisplayForCaching(std::function<void()> onShown);

    Ref<Animator> _animator;
    Ref<SpriteRenderer> _mainImage, _nextLevelImage;
};
