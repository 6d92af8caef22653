#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class ComboEffector;
class EveryoneTubeEffector;
class GravityEffector;
class HintEffector;
class InGameClearEffect;
class InGameInitialMotionHandler;
class ShuffleEffect;
class WeatherEffector;

// What is shown above the board, on the board itself and on four layers of the interface: combos, banners, weather, the
// celebration of a cleared stage.
class EffectLayer : public QORBehaviour {
public:
    EffectLayer();
    ~EffectLayer() override;

    void Init();  // at the start of a stage
    void Clear();

    // While one of these plays, the board takes no touches.
    bool IsBlockingTouch() const;
    bool IsShuffling() const { return _isShuffling; }
    void SetIsShuffling(bool shuffling) { _isShuffling = shuffling; }
    bool IsInitialMotionDisplaying() const;

    // During play.
    void StartHint();
    void StopHint();
    void DisplayIdleEffects();  // the weather of the turn
    void DisplayShuffle();
    void DisplayGravityEffect();
    void ShowComboEffect(int comboCount);
    void DisplayEventCollectFX(int index);

    // The opening of a stage.
    void DisplayInitalCharacterMotion(std::function<void()> onShown);
    void DisplaySecondCharacterMotion(std::function<void()> onShown);
    void SetDoubleBombGaugeComingMotionAfterTutorial();

    // A cleared stage and its bonus.
    void DisplayLevelClear(std::function<void()> onShown);
    void DisplayStageSuccess(bool isSkipped, std::function<void()> beforehand, std::function<void()> onCompleted);
    void HideStageSuccessEffects();
    void DisplayLastPangGetCoinAnimation(int index);  // -1 for no cell
    void DisplayBonusCash(int cash, const std::string& title);
    int GetLastPangCollectedCashCount() const;
    void DisplayLastPangTurnCountFX();
    void DisplayLastPangBonusBillFX(int index);

    // A tube run.
    void DisplayEveryoneTubeLoading();
    void HideEveryoneTubeLoading();
    void DisplayTubeRewardLikeEffect(int index, int count);
    void DisplayTubeRewardTurnEffect(int index, int count);
    void DisplayTubeRewardNormalItemEffect(int index, int itemType, int itemId, int count);
    Routine WaitForFlyingSmallLikes();

    // Layers of the interface.
    const Ref<Transform>& CanvasEffectLayer() const { return _canvasEffectLayer; }
    const Ref<Transform>& CanvasEffectLayerLB() const { return _canvasEffectLayerLB; }
    const Ref<Transform>& CanvasEffectLayerRB() const { return _canvasEffectLayerRB; }
    const Ref<Transform>& CanvasEffectLayerBottom() const { return _canvasEffectLayerBottom; }

    // None on a stage without them.
    ::WeatherEffector* WeatherEffector() const { return _weatherEffector.get(); }
    ::GravityEffector* GravityEffector() const { return _gravityEffector.get(); }
    ::EveryoneTubeEffector* EveryoneTubeEffector() const { return _everyoneTubeEffector.get(); }

    void Describe(Fields& field) override;

    static constexpr const char* SHUFFLE_PREFAB_PATH = "Prefabs/Effects/InGame/Blocks/FX1_shuffle1/ShuffleEffect";

private:
    InGameInitialMotionHandler& InitialMotionHandler();

    Ref<Transform> _canvasEffectLayer, _canvasEffectLayerLB, _canvasEffectLayerRB, _canvasEffectLayerBottom;
    Ref<HintEffector> _hintEffector;  // a stage may have none
    Ref<InGameClearEffect> _clearEffect;
    Ref<ShuffleEffect> _shuffleEffect;
    Owned<ComboEffector> _comboEffector;
    Owned<::GravityEffector> _gravityEffector;
    std::unique_ptr<::WeatherEffector> _weatherEffector;
    Owned<InGameInitialMotionHandler> _initialMotionHandler;
    Owned<::EveryoneTubeEffector> _everyoneTubeEffector;
    bool _isShuffling = false;
};
