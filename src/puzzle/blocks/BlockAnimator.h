#pragma once

#include <string_view>
#include <vector>

#include "core/QORBehaviour.h"

class Animator;
class Block;
class SpriteRenderer;

// What flies behind a block on its way.
namespace EBlockAnimatorType {
enum : int { BLOCK_TRAIL_DEFAULT = 1001, BLOCK_TRAIL_DRONE };
}

// How a block looks and moves within its cell: a picture, and an animator whose states each begin from the look of the
// template. Trails that follow flying blocks are made of the same.
class BlockAnimator : public QORBehaviour {
public:
    void Animate(std::string_view state);  // the full name, with the block's prefix
    void StopAnimation();
    void DisableAnimator();
    void SetRenderer(int blockType);  // the picture of the type
    void Reset();                     // shows and hides parts as the template did
    void Clear();                     // for the pool
    void CutionAnimation();           // the bounce of a landing

    const Ref<::Animator>& Animator() const { return _animator; }
    const Ref<SpriteRenderer>& Renderer() const { return _renderer; }
    const Ref<Transform>& baseTransform() const { return _baseTransform; }
    int Type() const { return _type; }  // of a trail: EBlockAnimatorType
    void SetType(int type) { _type = type; }

    Ref<Block> block;

    void Describe(Fields& field) override;

protected:
    void OnDestroy() override { _initializerList.clear(); }

private:
    struct BlockAniInitalizer {
        Ref<Transform> targetTransform;
        bool enable;
        void Reset() const;
    };
    void RecordInitialLook();
    void RecordShownParts(const Transform& parent);
    Routine Co_Cution();

    Ref<::Animator> _animator;
    Ref<SpriteRenderer> _renderer;
    Ref<Transform> _baseTransform;
    int _type = 0;
    bool _init = false;
    std::vector<BlockAniInitalizer> _initializerList;  // the parts that showed before the first animation
};
