#include "puzzle/cycle/BlockSlider.h"

#include "puzzle/blocks/Block.h"

BlockSlider::BlockSlider(Block& block) : _block(block), _blockTransformer(*block.transform) {}
void BlockSlider::SetData(int /*from*/, int /*to*/, float /*initialSpeed*/) {}
void BlockSlider::AdvanceTime(float /*seconds*/) {}
void BlockSlider::Stop(OnStopped onStopped) {
    if (onStopped) onStopped(_curIndex);
}
void BlockSlider::Clear() {}
