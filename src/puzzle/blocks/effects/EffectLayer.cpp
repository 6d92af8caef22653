/*
 * Owns the effects that lie over the board and forwards the stage's calls to them. Init makes what
 * the stage at hand needs, the display methods pass on to whichever effector exists, and Clear
 * resets them and returns stray blocks and tiles to their pools. Some effectors outlive a stage,
 * so their presence doesn't prove that this stage uses them. Most calls do nothing when their
 * effector is absent; the opening motion and the shuffle and clear effects are made on demand.
 */
#include "puzzle/blocks/effects/EffectLayer.h"

#include "data/ItemIdsData.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/GravityEffector.h"
#include "puzzle/cycle/combos/ComboEffector.h"
#include "puzzle/cycle/hints/HintEffector.h"
#include "puzzle/cycle/shuffle/ShuffleEffect.h"
#include "puzzle/obstacles/weather/WeatherEffector.h"
#include "puzzle/obstacles/weather/WeatherManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "sound/SoundManager.h"
#include "stage/InGame.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameInitialMotionHandler.h"
#include "stage/InGameLastpangController.h"
#include "stage/display/InGameUI.h"
#include "stage/display/clear/InGameClearEffect.h"
#include "stage/tube/EveryoneTubeEffector.h"
#include "stage/tube/EveryoneTubeManager.h"

COMPONENT(EffectLayer);

EffectLayer::EffectLayer() = default;
EffectLayer::~EffectLayer() = default;

void EffectLayer::Describe(Fields& field) {
    FIELDS(field, _canvasEffectLayer, _canvasEffectLayerLB, _canvasEffectLayerRB, _canvasEffectLayerBottom,
           _hintEffector);
}

// The start and the end of a stage

void EffectLayer::Init() {
    const StageData& stage = StageDataManager::it().stageData;
    // Made once and kept; Clear resets it without dropping it.
    if (!_comboEffector) {
        _comboEffector = MakeOwned<ComboEffector>();
        _comboEffector->Init();
    }
    // Gravity belongs to one stage, so the old effector goes even if the new stage has none.
    // DisplayGravityEffect then does nothing.
    _gravityEffector.reset();
    if (stage.gravityEffectData.HasEffectData()) {
        _gravityEffector = MakeOwned<::GravityEffector>();
        _gravityEffector->Init(stage.gravityEffectData);
    }
    if (stage.weatherData.HasRainyTurn()) {
        if (!_weatherEffector) _weatherEffector = std::make_unique<::WeatherEffector>();
        _weatherEffector->Init();
    }
    // Called for its side effect: the handler exists from here on, before the opening asks for it.
    InitialMotionHandler();
    if (EveryoneTubeManager::it().IsPlaying()) {
        // It stays after the run is over, so on a later stage the tube methods below still reach
        // it.
        if (!_everyoneTubeEffector) _everyoneTubeEffector = MakeOwned<::EveryoneTubeEffector>();
        _everyoneTubeEffector->Init();
    }
}

void EffectLayer::Clear() {
    if (_comboEffector) _comboEffector->Clear();
    if (_clearEffect) {
        _clearEffect->Clear();
        GameObject::Destroy(_clearEffect->gameObject);
    }
    if (_weatherEffector) _weatherEffector->Clear();
    if (_shuffleEffect) _shuffleEffect->Clear();
    if (_initialMotionHandler) _initialMotionHandler->Clear();
    // Dropped after its own Clear. Otherwise the handler is kept for the next stage, and
    // references to it remain valid.
    if (InGameManagerHandler::it().DestroyRequired()) _initialMotionHandler.reset();
    if (_everyoneTubeEffector) _everyoneTubeEffector->Clear();
    if (!EveryoneTubeManager::it().IsPlaying()) StopAllRoutines();  // effects of a run go on between its levels
    _isShuffling = false;
    // Blocks may have been moved under this layer while they burst or fly. They belong to the
    // shared pool, which would miss them if they stayed here.
    for (const auto& block : gameObject->GetComponentsInChildren<Block>(true))  // those that burst or fly here
        InGameObjectPoolManager::it().PushBlock(block, 0);
    for (const auto& tile : gameObject->GetComponentsInChildren<BoardTile>(true))
        InGameObjectPoolManager::it().PushBoardTile(tile);
}

InGameInitialMotionHandler& EffectLayer::InitialMotionHandler() {
    // Made at first use, and again after Clear has dropped it. Don't hold the returned reference
    // across a Clear.
    if (!_initialMotionHandler) {
        _initialMotionHandler = MakeOwned<InGameInitialMotionHandler>();
        _initialMotionHandler->Init(*this);
    }
    return *_initialMotionHandler;
}

bool EffectLayer::IsBlockingTouch() const {
    // The pointers are tested directly, since InitialMotionHandler() would create the handler just
    // to answer a question. What doesn't exist doesn't block.
    return _isShuffling || (_initialMotionHandler && !_initialMotionHandler->IsTouchable()) ||
           (_everyoneTubeEffector && _everyoneTubeEffector->IsCoveringBoard());
}

bool EffectLayer::IsInitialMotionDisplaying() const {
    // No handler means that no opening is playing.
    return _initialMotionHandler && _initialMotionHandler->IsPlaying();
}

// During play

void EffectLayer::StartHint() {
    if (_hintEffector) _hintEffector->StartEffect();
}

void EffectLayer::StopHint() {
    if (_hintEffector) _hintEffector->StopEffect();
}

void EffectLayer::DisplayShuffle() {
    // The effect is made at the first shuffle and then played again, so a stage without a shuffle
    // never loads its template.
    if (!_shuffleEffect) {
        _shuffleEffect =
            Template::LoadFor<ShuffleEffect>(SHUFFLE_PREFAB_PATH)->Instantiate<ShuffleEffect>(_canvasEffectLayer.Get());
        _shuffleEffect->transform->SetLocalPosition({});
    }
    _shuffleEffect->Play();
}

void EffectLayer::DisplayGravityEffect() {
    if (_gravityEffector) _gravityEffector->ShowEffect(*transform, *this);
}

void EffectLayer::ShowComboEffect(int comboCount) {
    // The map editor shows no combos.
    if (!_comboEffector || GameConfig::INGAME_MAP_EDITOR) return;
    const Ref<InGameFlowController>& flow = InGameController::Instance().Flow();
    // Combos are silent during the last pang. Without a flow controller the stage counts as being
    // in normal play, and the combo is shown.
    if (!flow || !flow->IsLastpang()) _comboEffector->Show(comboCount);
}

void EffectLayer::DisplayIdleEffects() {
    // Both tests are needed: the effector may be left from an earlier rainy stage, while this one
    // has no rainy turn.
    if (!_weatherEffector || !StageDataManager::it().stageData.weatherData.HasRainyTurn()) return;
    _weatherEffector->DisplayCloudEffect();
    // Clouds show on every stage with a rainy turn, the rain just while it is raining and outside
    // the editor.
    if (WeatherManager::it().IsRaining() && !GameConfig::INGAME_MAP_EDITOR) _weatherEffector->DisplayStartRainEffect();
}

void EffectLayer::DisplayEventCollectFX(int index) {
    // The offset moves the effect away from the block's position: a block at (100, 200) gets it at
    // (145, 215).
    EffectPool::it().Play(EInGameEffect::EVENT_COLLECT_FX, *transform,
                          Coordinate::ToBlockPosition(index) + Vector2(45, 15), "InGameCollectEvent_idle");
}

// The opening of a stage

void EffectLayer::DisplayInitalCharacterMotion(std::function<void()> onShown) {
    // The accessor makes the handler if need be, so the opening steps need no test for it.
    InitialMotionHandler().ShowFirstStep(std::move(onShown));
}

void EffectLayer::DisplaySecondCharacterMotion(std::function<void()> onShown) {
    InitialMotionHandler().ShowSecondStep(std::move(onShown));
}

void EffectLayer::SetDoubleBombGaugeComingMotionAfterTutorial() {
    InitialMotionHandler().SetDoubleBombGaugeComingMotionAfterTutorial();
}

// A cleared stage and its bonus

void EffectLayer::DisplayLevelClear(std::function<void()> onShown) {
    if (!_clearEffect) {
        constexpr const char* PATH = "Prefabs/Ingame/UI/ClearScene/InGameClearEffect";
        _clearEffect =
            Template::LoadFor<InGameClearEffect>(PATH)->Instantiate<InGameClearEffect>(_canvasEffectLayer.Get());
        _clearEffect->transform->SetLocalScale(1);
        // Zero offsets make the area fill the space between its anchors in the canvas.
        if (const auto area = _clearEffect->GetComponent<RectTransform>()) area->SetOffsets({}, {});
        // Setup happens once per instance, while DisplayClear below runs at each call.
        _clearEffect->Init();
    }
    _clearEffect->DisplayClear(std::move(onShown));
}

void EffectLayer::DisplayStageSuccess(bool isSkipped, std::function<void()> beforehand,
                                      std::function<void()> onCompleted) {
    // Both callbacks are handed over; when they run is then up to the clear effect.
    if (_clearEffect) return _clearEffect->DisplayComplete(isSkipped, std::move(beforehand), std::move(onCompleted));
    // Without a clear effect there is nothing to wait for, so both run at once and in the same
    // order. A caller that waits for onCompleted still goes on.
    if (beforehand) beforehand();
    if (onCompleted) onCompleted();
}

void EffectLayer::HideStageSuccessEffects() {
    if (_clearEffect) _clearEffect->Hide();
}

// What still goes off once the clear is booked, as after a skipped bonus phase, isn't paid any more.
void EffectLayer::DisplayLastPangGetCoinAnimation(int index) {
    if (_clearEffect && InGame::IsGamePlaying) _clearEffect->DisplayGetCoinAnimation(index);
}

void EffectLayer::DisplayBonusCash(int cash, const std::string& title) {
    if (_clearEffect) _clearEffect->AddBonusCash(cash, title);
}

int EffectLayer::GetLastPangCollectedCashCount() const {
    // If no clear effect has been made, the controller's own figure stands in for the collected
    // count.
    return _clearEffect ? _clearEffect->GetCollectedCashCount() : InGameLastpangController::SureCoins();
}

void EffectLayer::DisplayLastPangTurnCountFX() {
    const Ref<Transform> counter =
        LayerManager::it().InGameUI() ? LayerManager::it().InGameUI()->GetTurnCountTransform() : nullptr;
    // The counter is the parent, so the zero offset puts the effect right on it. Without an
    // interface or a counter nothing is played.
    if (counter) EffectPool::it().Play(EInGameEffect::LASTPANG_TURN_FX, *counter, {}, "Create_1");
}

void EffectLayer::DisplayLastPangBonusBillFX(int index) {
    // The sound starts here with each call, apart from the effect's own clip.
    SoundManager::Instance().PlaySFX("Result_MoneyCount");
    EffectPool::it().Play(EInGameEffect::LASTPANG_BILL_FX, *transform, Coordinate::ToBlockPosition(index),
                          "InGameClear_Moneyfx_idle_1");
}

// A tube run

void EffectLayer::DisplayEveryoneTubeLoading() {
    if (_everyoneTubeEffector) _everyoneTubeEffector->DisplayEveryoneTubeLoading();
}

void EffectLayer::HideEveryoneTubeLoading() {
    if (_everyoneTubeEffector) _everyoneTubeEffector->HideEveryoneTubeLoading();
}

void EffectLayer::DisplayTubeRewardLikeEffect(int index, int count) {
    if (_everyoneTubeEffector) _everyoneTubeEffector->DisplayTubeRewardLikeEffect(index, count);
}

void EffectLayer::DisplayTubeRewardTurnEffect(int index, int count) {
    if (_everyoneTubeEffector) _everyoneTubeEffector->DisplayTubeRewardTurnEffect(index, count);
}

void EffectLayer::DisplayTubeRewardNormalItemEffect(int index, int itemType, int itemId, int count) {
    if (_everyoneTubeEffector)
        _everyoneTubeEffector->DisplayTubeRewardNormalItemEffect(index, ItemIdsData(itemType, itemId, count));
}

Routine EffectLayer::WaitForFlyingSmallLikes() {
    // Without an effector the routine ends without waiting, so callers may await it on any stage.
    if (_everyoneTubeEffector) co_await _everyoneTubeEffector->Co_WaitForFlyingSmallLikes();
}
