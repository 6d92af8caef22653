/*
 * Runs the shows of boosters as routines on the effect layer and tells the caller through
 * callbacks when the pieces are in place. Objects made by Create are listed in _created, from
 * which Clear destroys them. Axes and Tamsin's effects are kept for reuse, the former marked by
 * IsActive, the latter by being in their list. Summoned blocks and cleaners share
 * _passiveItemTargets, which is handed on as the cells to avoid. Init comes first in a stage, as
 * Tamsin's calls depend on what it finds.
 */
#include "stage/items/effects/InGameItemEffector.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "core/routines/DelayedCall.h"
#include "core/routines/WaitForSignal.h"
#include "data/PTEnums.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/InfinityItemChecker.h"
#include "data/model/clocks/TamsinSupportChecker.h"
#include "engine/Log.h"
#include "engine/interface/RectTransform.h"
#include "engine/templates/Template.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/cleaner/CleanerGaugeUI.h"
#include "sound/SoundManager.h"
#include "stage/display/InGameDimmedLayer.h"
#include "stage/display/InGameUI.h"
#include "stage/items/InGameItemManager.h"
#include "stage/items/effects/InGameItemAx.h"
#include "stage/items/effects/InGameItemCutScene.h"
#include "stage/items/effects/InGameItemFerrow.h"
#include "stage/items/effects/SummonedBlock.h"
#include "stage/items/tamsin/InGameItemTamsin.h"
#include "stage/items/tamsin/InGameItemTamsinCharacter.h"
#include "stage/items/tamsin/TamsinItemEffect.h"

namespace {

// The seconds are the booster's wait and not the length of the scene, which ends by itself.
struct BoosterCutScene {
    int itemId;
    const char *path, *animation, *sound;
    float seconds;  // until the booster acts
};
constexpr BoosterCutScene BOOSTER_CUT_SCENES[] = {
    {PTEnums::INGAME_AX, "Prefabs/Effects/InGame/Blocks/FX1_itemax1/FX1_itemax1_cutscene", "FX1_itemAXsc1",
     "Item_Axe_Cutscene", InGameItemEffector::AX_CUT_SCENE_DEALY},
    {PTEnums::INGAME_ZUDAVU, "Prefabs/Effects/InGame/Blocks/FX1_itemzudavu1/FX1_itemzudavu1_cutscene",
     "FX1_itemZudavusc1", "Item_Zudavu_Cutscene", 0.8f},
    {PTEnums::INGAME_SKUNK, "Prefabs/Effects/InGame/Blocks/FX1_itemskunk1/FX1_itemskunk1_cutscene", "FX1_itemSknuksc1",
     "Item_Skunk_Cutscene", 1.5f},
    {PTEnums::INGAME_RED_CLEANER, "Prefabs/Effects/InGame/MissionObjects/ScavengerObject/FX1_itemcleaner1_cutscene",
     "FX1_itemScavenger1", "Item_FuriousVacuum_Cutscene", 0.3f},
};

EffectLayer& BoosterLayer() { return *LayerManager::it().EffectLayer(); }

}  // namespace

// Gives null, and lists nothing, when the template can't be loaded, so callers have to test the
// result.
template <class T> Ref<T> InGameItemEffector::Create(std::string_view path, Transform& parent) {
    const Ref<Template> plan = Template::Load(path);
    if (!plan) return nullptr;
    const Ref<T> made = plan->Instantiate<T>(&parent);
    _created.push_back(made->gameObject);
    return made;
}

void InGameItemEffector::Init() {
    // Without her support _tamsinSupport stays null, and that is what the Tamsin methods test.
    if (!ServerModel::Instance().TamsinSupportChecker->IsPlaying()) return;
    _tamsinSupport = Create<InGameItemTamsinCharacter>("Prefabs/Ingame/UI/Item/InGameItemTamsinCharacter",
                                                       *BoosterLayer().CanvasEffectLayerRB());
    if (_tamsinSupport) _tamsinSupport->Init();
    // One effect for each item she may throw is made ahead, so throws that overlap find theirs
    // ready.
    for (int i = InGameItemManager::it().TamsinItem()->GetMaxItemCount(); i > 0; --i)
        _tamsinItemEffects.push_back(CreateTamsinEffect());
}

void InGameItemEffector::Clear() {
    for (const Ref<GameObject>& object : _created) GameObject::Destroy(object);
    _created.clear();
    // These lists point at objects that were just destroyed, and would hand them out again in the
    // next stage. Cells left in the last one would stay barred.
    _ingameAxEffects.clear();
    _tamsinItemEffects.clear();
    _passiveItemTargets.clear();
}

// Cut scenes

// Whoever has a booster in every stage is spared its cut scene.
Routine InGameItemEffector::Co_CutScene(int itemId) {
    // Leaving here skips the sound and the wait too, so the booster acts at once.
    if (GameConfig::INGAME_MAP_EDITOR || ServerModel::Instance().InfinityItemChecker->IsActive(itemId)) co_return;
    // The id must have a row in the table, as the result of the search is used directly.
    const BoosterCutScene& scene = *std::ranges::find(BOOSTER_CUT_SCENES, itemId, &BoosterCutScene::itemId);
    DisplayPassiveItemCutScene(scene.path, scene.animation, scene.sound);
    co_await Seconds(scene.seconds);
}

void InGameItemEffector::DisplayPassiveItemCutScene(std::string_view path, std::string_view label,
                                                    std::string_view sound) {
    if (GameConfig::INGAME_MAP_EDITOR) return;
    if (const auto scene = Create<InGameItemCutScene>(path, *BoosterLayer().CanvasEffectLayer())) {
        scene->GetComponent<RectTransform>()->SetAnchoredPosition({0, CUT_SCENE_POS_Y});
        scene->Play(label);
    }
    // The sound doesn't depend on the template: it plays even if there is no scene to show.
    SoundManager::Instance().PlaySFX(std::string(sound));
}

// The ax

void InGameItemEffector::DisplayAxItem(int cell, bool cutSceneRequired, bool flipX) {
    BoosterLayer().StartRoutine(Co_DisplayAxItem(cell, cutSceneRequired, flipX));
}

Routine InGameItemEffector::Co_DisplayAxItem(int cell, bool cutSceneRequired, bool flipX) {
    if (cutSceneRequired) co_await Co_CutScene(PTEnums::INGAME_AX);
    // This waits for the cut scene, so a dimmed board stays dimmed for those 0.8 seconds.
    LayerManager::it().InGameUI()->InGameDimmedLayer()->Close();
    if (const Ref<InGameItemAx> ax = GetAxEffect()) ax->Play(cell, flipX);
}

// A swing keeps its figure busy for 0.1 + 0.7 seconds. A second hit within that time gets another
// figure, a later one reuses the first.
Ref<InGameItemAx> InGameItemEffector::GetAxEffect() {
    for (const auto& ax : _ingameAxEffects)
        if (!ax->IsActive()) return ax;
    const auto ax =
        Create<InGameItemAx>("Prefabs/Effects/InGame/Blocks/FX1_itemax1/FX1_itemax1", *BoosterLayer().transform);
    if (ax) _ingameAxEffects.push_back(ax);
    else Log::Error("ClickpangEffect is NULL");
    return ax;
}

// The list holds resting axes too, so each is asked. The cut scene before a swing doesn't count as
// active.
bool InGameItemEffector::IsAxItemActive() const {
    return std::ranges::any_of(_ingameAxEffects, [](const auto& ax) { return ax->IsActive(); });
}

// Boosters chosen before the stage

void InGameItemEffector::DisplayZudavu(int count, Callback onPlaced) {
    BoosterLayer().StartRoutine(Co_Summon(PTEnums::INGAME_ZUDAVU, count, std::move(onPlaced)));
}

void InGameItemEffector::DisplaySkunk(int count, Callback onPlaced) {
    BoosterLayer().StartRoutine(Co_Summon(PTEnums::INGAME_SKUNK, count, std::move(onPlaced)));
}

// Zudavus fly together, Skunks run one after the other.
Routine InGameItemEffector::Co_Summon(int itemId, int count, Callback onPlaced) {
    co_await Co_CutScene(itemId);
    const bool isSkunk = itemId == PTEnums::INGAME_SKUNK;
    if (isSkunk) SoundManager::Instance().PlaySFX("Item_Skunk_Appear");
    std::vector<Ref<SummonedBlock>> blocks;
    for (int i = 0; i < count; ++i) {
        // Three Skunks start at 0, 0.3 and 0.6 seconds.
        if (isSkunk && i > 0) co_await Seconds(SKUNK_DELAY_OVER_2_COUNT);
        blocks.push_back(Summon(itemId));
    }
    // Waiting for one after the other takes no longer than the slowest, since those that have
    // arrived pass at once. A block that found no cell, or has vanished, isn't waited for, so
    // onPlaced comes even if none could be placed.
    for (const auto& block : blocks)
        while (block && block->IsArriving()) co_await NextFrame();
    onPlaced();
}

Ref<SummonedBlock> InGameItemEffector::Summon(int itemId) {
    const int cell = TakeTarget(itemId);
    if (cell < 0) return nullptr;
    const int type = InGameItemManager::GetBlockTypeByItemId(itemId);
    const auto block = Cast<SummonedBlock>(InGameObjectPoolManager::it().GetBlockAt(cell, type));
    if (block) block->Play(cell);
    return block;
}

// The cell is booked when it is chosen, long before anything lands on it, so the next booster of
// the same batch already avoids it. -1 is not booked.
int InGameItemEffector::TakeTarget(int itemId) {
    const int cell = InGameItemManager::it().GetPassiveItemTarget(itemId, _passiveItemTargets);
    if (cell >= 0) _passiveItemTargets.push_back(cell);
    return cell;
}

void InGameItemEffector::DisplayRedCleaner(int count, Callback onPlaced) {
    BoosterLayer().StartRoutine(Co_DisplayRedCleaner(count, std::move(onPlaced)));
}

Routine InGameItemEffector::Co_DisplayRedCleaner(int count, Callback onPlaced) {
    co_await Co_CutScene(PTEnums::INGAME_RED_CLEANER);
    const Ref<InGameUI> display = LayerManager::it().InGameUI();
    display->CleanerGaugeUI()->DisplayChangeToRedCleanerAnimation();
    co_await Seconds(RED_GAUGE_TIME);
    for (int i = 0; i < count; ++i) {
        const int cell = TakeTarget(PTEnums::INGAME_RED_CLEANER);
        if (cell < 0) continue;
        WaitForSignal landed;
        display->FlyCleaner(cell, landed);
        // The next cleaner starts after this one has landed. The wait also keeps landed alive
        // while the flight refers to it, as it ends with this pass of the loop.
        co_await landed.Wait();
    }
    onPlaced();
}

void InGameItemEffector::DisplayFerrow(int turns, Callback onAdded) {
    const auto ferrow = Create<InGameItemFerrow>("Prefabs/Ingame/UI/Item/InGameItemFerrow", *BoosterLayer().transform);
    // The caller gets its answer even without a figure, or it would wait for ever.
    if (ferrow) ferrow->Play(turns, std::move(onAdded));
    else onAdded();
}

// Tamsin

void InGameItemEffector::DisplayTamsinSupporterComingAnimation() {
    if (_tamsinSupport) _tamsinSupport->Show();
}

void InGameItemEffector::DisplayTamsinSupporterShootingAnimation(Callback onThrow, Callback onGone) {
    if (_tamsinSupport) return _tamsinSupport->Activate(std::move(onThrow), std::move(onGone));
    onThrow();
    onGone();
}

void InGameItemEffector::DismissTamsinSupporter() {
    if (_tamsinSupport) _tamsinSupport->Dismiss();
}

Ref<TamsinItemEffect> InGameItemEffector::CreateTamsinEffect() {
    return Create<TamsinItemEffect>("Prefabs/Ingame/UI/Item/TamsinItemEffect", *BoosterLayer().transform);
}

void InGameItemEffector::DisplayTamsinSupporterItem(int cell, Callback onArrived) {
    if (!_tamsinSupport) return onArrived();
    if (_tamsinItemEffects.empty()) _tamsinItemEffects.push_back(CreateTamsinEffect());
    const Ref<TamsinItemEffect> effect = _tamsinItemEffects.back();
    // Out of the list while it flies, so that no other throw takes it.
    _tamsinItemEffects.pop_back();
    // The list can hold null, from a template that didn't load; the throw then counts as arrived.
    if (!effect) return onArrived();

    const auto takeBack = WhileThere(*this, [this, effect] {
        // This runs a second after the arrival, when Clear may have destroyed the effect; a dead
        // one must not go back into the list.
        if (!effect) return;
        effect->Clear();
        _tamsinItemEffects.push_back(effect);
    });
    effect->Init(_tamsinSupport->GetSummonItemPosition());
    effect->Active(cell, [takeBack, onArrived] {
        // The effect stays out for the second of its burst, but the caller hears of the arrival
        // right away.
        DelayedCall::Instance().Call(TAMSIN_BURST_TIME, takeBack, true);
        onArrived();
    });
}
