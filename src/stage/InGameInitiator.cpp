#include "stage/InGameInitiator.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "core/routines/DelayedCall.h"
#include "engine/drawing/Camera.h"
#include "engine/motion/Tween.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/LayerManager.h"
#include "stage/display/InGameUI.h"

void InGameInitiator::DisplayUI(InGameUI& display, std::function<void()> onShown) {
    if (GameConfig::INGAME_MAP_EDITOR) return onShown();
    ZoomIn();
    display.ShowUI();
    display.StartRoutine(Co_FadeBlocksIn(std::move(onShown)));
}

void InGameInitiator::DisplayUIForEveryoneTube() { ZoomIn(); }

float InGameInitiator::CameraSize() {
    constexpr float LEAST_HALF_WIDTH = GameConfig::INGAME_CAMERA_ORTHO_SIZE_4_3 * 4 / 3;  // of the board and its panel
    return std::clamp(LEAST_HALF_WIDTH / GameConfig::ScreenRatio(), GameConfig::INGAME_CAMERA_ORTHO_SIZE,
                      GameConfig::INGAME_CAMERA_ORTHO_SIZE_4_3);
}

void InGameInitiator::ZoomIn() { Tween::Zoom(*Camera::Main(), CameraSize(), CAMERA_ZOOM_IN_TIME); }

// From the upper left to the lower right corner, one diagonal after the other.
Routine InGameInitiator::Co_FadeBlocksIn(std::function<void()> onShown) {
    co_await Seconds(SECONDS_BEFORE_BLOCKS);
    float longestDelay = 0;
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAt(cell);
        if (!block || !EBlockTypeUtil::IsNormalBlock(block->Type())) continue;
        const int diagonal = cell / BoardSize::columns + cell % BoardSize::columns;
        const float delay = OBJECT_INITIAL_FADING_TIME * float(diagonal);
        longestDelay = std::max(longestDelay, delay);
        DelayedCall::Instance().Call(delay, [block] {
            if (block) block->Animate(EBlockAnimationType::FADE_IN);
        });
    }
    co_await Seconds(longestDelay + BLOCK_FADE_IN_ANIMATION_TIME);
    onShown();
}
