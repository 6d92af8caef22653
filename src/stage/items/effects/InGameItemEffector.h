#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/objects/Component.h"

class InGameItemAx;
class InGameItemTamsinCharacter;
class SummonedBlock;
class TamsinItemEffect;

// Shows what boosters do in one stage. Its routines run on the effect layer, and all that it has made ends with Clear.
class InGameItemEffector : public Object {
public:
    using Callback = std::function<void()>;

    void Init();
    void Clear();

    void DisplayAxItem(int cell, bool cutSceneRequired, bool flipX);  // the hit is the item manager's
    bool IsAxItemActive() const;

    // Boosters chosen before the stage. A block for which the board has no room is left out.
    void DisplayZudavu(int count, Callback onPlaced);
    void DisplaySkunk(int count, Callback onPlaced);
    void DisplayRedCleaner(int count, Callback onPlaced);
    void DisplayFerrow(int turns, Callback onAdded);
    void DisplayPassiveItemCutScene(std::string_view path, std::string_view label, std::string_view sound);

    // Tamsin. Without her the callbacks come at once.
    void DisplayTamsinSupporterComingAnimation();
    void DisplayTamsinSupporterShootingAnimation(Callback onThrow, Callback onGone);
    void DisplayTamsinSupporterItem(int cell, Callback onArrived);
    void DismissTamsinSupporter();

    static constexpr float AX_CUT_SCENE_DEALY = 0.8f;  // seconds

private:
    static constexpr float SKUNK_DELAY_OVER_2_COUNT = 0.3f;  // seconds between two
    static constexpr float RED_GAUGE_TIME = 1.5f;            // seconds in which the cleaner's gauge turns red
    static constexpr float TAMSIN_BURST_TIME = 1;            // seconds
    static constexpr float CUT_SCENE_POS_Y = -300;           // from the middle of the screen

    template <class T> Ref<T> Create(std::string_view path, Transform& parent);
    Ref<InGameItemAx> GetAxEffect();
    Ref<TamsinItemEffect> CreateTamsinEffect();
    int TakeTarget(int itemId);
    Ref<SummonedBlock> Summon(int itemId);

    Routine Co_CutScene(int itemId);
    Routine Co_DisplayAxItem(int cell, bool cutSceneRequired, bool flipX);
    Routine Co_Summon(int itemId, int count, Callback onPlaced);
    Routine Co_DisplayRedCleaner(int count, Callback onPlaced);

    std::vector<Ref<GameObject>> _created;
    std::vector<Ref<InGameItemAx>> _ingameAxEffects;
    Ref<InGameItemTamsinCharacter> _tamsinSupport;          // only while she helps
    std::vector<Ref<TamsinItemEffect>> _tamsinItemEffects;  // those that are ready
    std::vector<int> _passiveItemTargets;                   // cells that a booster has taken
};
