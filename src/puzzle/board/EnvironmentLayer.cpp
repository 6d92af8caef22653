/*
 * Puts the moving part of the background on the stage and shakes it together with the camera. Init
 * decides whether the present motion can stay, and CreateBgMotion replaces it when it can't. A
 * background may have no motion or fail to load one, so _bgMotion is tested before use. _lastBgId
 * tells which background the motion belongs to, for restarts and for placing it again after a
 * resize.
 */
#include "puzzle/board/EnvironmentLayer.h"

#include "core/GameConfig.h"
#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/background/BackgroundBundle.h"
#include "puzzle/board/background/InGameBGMotion.h"
#include "puzzle/board/background/InGameBGPainter.h"

COMPONENT(EnvironmentLayer);

namespace {

// Where a motion stands, from the middle of the right edge. Nearly square screens show less at the sides.
struct MotionPlace {
    int background;
    float x, xOnSquareScreen, y;
};
constexpr MotionPlace USUAL_PLACE{0, -30, -30, 0};
constexpr MotionPlace MOTION_PLACES[] = {
    {InGameBGPainter::BG_ID_WORLD_1_AREA_2, -60, -55, 0},   {InGameBGPainter::BG_ID_WORLD_1_AREA_3, -23, -23, -6},
    {InGameBGPainter::BG_ID_WORLD_2_AREA_1, 54, -30, 68},   {InGameBGPainter::BG_ID_WORLD_2_AREA_2, 50, 50, -20},
    {InGameBGPainter::BG_ID_WORLD_2_AREA_3, 30, 30, 0},     {InGameBGPainter::BG_ID_EVENT_QUILLON, -36, -36, 60},
    {InGameBGPainter::BG_ID_EVENT_LAZER_ROYALE, 0, -30, 0}, {InGameBGPainter::BG_ID_EVENT_HIGH_LEVEL, -60, -60, 0},
};

// A background without a row keeps the usual place. On a wide screen WORLD_2_AREA_1 stands 54
// beyond the right edge, on a nearly square one 30 inside it, and 68 above the middle in both
// cases.
Vector3 PlaceOf(int background) {
    MotionPlace place = USUAL_PLACE;
    for (const MotionPlace& row : MOTION_PLACES)
        if (row.background == background) place = row;
    const bool isWide = GameConfig::ScreenRatio() > GameConfig::RESOLUTION_4_3_RATIO;
    return {GameConfig::RESOLUTION_WIDTH + (isWide ? place.x : place.xOnSquareScreen),
            GameConfig::RESOLUTION_HEIGHT * 0.5f + place.y, -1};
}

}  // namespace

bool EnvironmentLayer::HasBGMotion(int background) { return background != InGameBGPainter::BG_ID_EVENT_DIRU1_TUBE; }
std::string EnvironmentLayer::GetFileName(int background) {
    return Text::Format("InGameBgMotionEpisode_{0}", background);
}

// The result goes straight to DisplayShakeAnimation; blocks not listed here give -1.
int EnvironmentLayer::GetShakeAnimationType(int blockType) {
    switch (blockType) {
        case EBlockType::SPECIAL_MATCH_LT:
        case EBlockType::SPECIAL_RAINBOW: return 0;
        case EBlockType::SPECIAL_CLEANER: return 1;
        default: return -1;
    }
}

void EnvironmentLayer::Start() {
    // Looks at _bgMotion when the message arrives, since Init may have swapped the motion since
    // Start. The place is worked out anew because it depends on the screen ratio.
    MessageBroker::Subscribe<Screen::Resized>(*this, [this](const auto&) {
        if (_bgMotion) _bgMotion->transform->SetLocalPosition(PlaceOf(_lastBgId));
    });
}

void EnvironmentLayer::Init(bool isRestart) {
    if (GameConfig::INGAME_MAP_EDITOR) return;
    const int background = InGameBGPainter::GetBgEpisodeId();
    // A restart on the same background reuses the motion; anything else loads it again.
    if (!isRestart || background != _lastBgId) CreateBgMotion(background);
    // Leaves before _lastBgId is written, so the id recorded is that of a background whose motion
    // was there.
    if (!_bgMotion) return;
    // This background needs its skin set and starts with a looping "ready" instead of the idle
    // motion.
    if (background == InGameBGPainter::BG_ID_EVENT_QUILLON) {
        _bgMotion->SetSkin("1");
        _bgMotion->Display("ready", true, false);
    } else {
        _bgMotion->DisplayIdle();
    }
    _lastBgId = background;
}

void EnvironmentLayer::CreateBgMotion(int background) {
    if (_bgMotion) GameObject::Destroy(_bgMotion->gameObject);
    if (!HasBGMotion(background)) return;
    const Ref<Template> motion = BackgroundBundle::LoadMotion(GetFileName(background));
    const Ref<GameObject> object = motion ? motion->Instantiate(transform) : nullptr;
    // A missing template, object or component all end as an empty _bgMotion, so one check below
    // reports any of them.
    _bgMotion = object ? object->GetComponent<InGameBGMotion>() : nullptr;
    if (!_bgMotion) return Log::Error("bg motion is NULL");
    _bgMotion->transform->SetLocalPosition(PlaceOf(background));
}

// Calms the motion but keeps it, which is what lets Init reuse it on a restart.
void EnvironmentLayer::Clear() {
    if (_bgMotion) {
        _bgMotion->Clear();
        _bgMotion->DisplayIdle();
    }
    // Allows a new shake even if the last one has not reported its end.
    _cameraShaking = false;
}

void EnvironmentLayer::Shake(int blockType) {
    if (_bgMotion) _bgMotion->DisplayShakeAnimation(GetShakeAnimationType(blockType));
    const Ref<Camera> camera = Camera::Main();
    // The background has reacted by now; just the camera is held to one shake at a time, so calls
    // during those 0.3 seconds don't stack tweens on it.
    if (_cameraShaking || !camera) return;
    _cameraShaking = true;
    // The completion callback is what frees the camera for the next shake, apart from Clear; it is
    // tied to this layer through WhileThere because it writes a member.
    Tween::ShakePosition(*camera->transform, 0.3, {2, 2}, 10, 90).OnComplete(WhileThere(*this, [this] {
        _cameraShaking = false;
    }));
}

void EnvironmentLayer::DisplayBgMotion(std::string_view label, bool loops) {
    if (_bgMotion) _bgMotion->Display(label, loops, true);
}
