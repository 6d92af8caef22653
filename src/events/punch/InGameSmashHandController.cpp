/*
 * Turns a power level into hands that strike the board. GetSizeList reads the sizes from the
 * setting, Find has targets chosen for them, and Process starts one effect per area with growing
 * delays. The effects call back into Smash at their blow, and _hands keeps them within reach of
 * Clear.
 */
#include "events/punch/InGameSmashHandController.h"

#include <algorithm>
#include <utility>

#include "data/statics/Setting.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"
#include "events/punch/InGameSmashHandEffect.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "stage/events/InGameSplashAttackTargetFinder.h"

using Size = InGameSplashAttackInfo::Size;

// The hands of each power in turn, with the cells that they clear; a higher power has those of the last one
static constexpr Setting INGAME_SMASH_HAND_SIZE_DATA{"ingame_smash_hand_size_data", "2x2,2x2:2x2,3x3:2x2:2x2"};

std::vector<Size> InGameSmashHandController::GetSizeList(int level) const {
    constexpr Size WITHOUT_DATA{3, 3}, UNREADABLE{2, 2};
    const auto levels = Text::Split(INGAME_SMASH_HAND_SIZE_DATA(), ',');
    // Levels count from one and are clamped to the list. The default has three entries, so level 0
    // reads "2x2" and level 9 reads "3x3:2x2:2x2".
    const std::string hands = levels.empty() ? "" : levels[size_t(std::clamp(level, 1, int(levels.size())) - 1)];
    if (hands.empty()) return {WITHOUT_DATA};

    std::vector<Size> sizes;
    // An unreadable size becomes 2x2 instead of being dropped, so the number of hands stays as
    // written.
    for (const std::string& hand : Text::Split(hands, ':')) sizes.push_back(Size::Read(hand).value_or(UNREADABLE));
    // Puts the largest hand last, where Process looks for its finale: "3x3:2x2:2x2" becomes 2x2,
    // 2x2, 3x3.
    std::ranges::stable_sort(sizes, {}, &Size::CellCount);
    return sizes;
}

std::vector<InGameSplashAttackInfo> InGameSmashHandController::Find(int level) const {
    return InGameSplashAttackTargetFinder().Find(GetSizeList(level));
}

float InGameSmashHandController::Process(const std::vector<InGameSplashAttackInfo>& areas) {
    float delay = 0;
    for (size_t i = 0; i < areas.size(); ++i) {
        const bool isGrandFinale = i + 1 == areas.size() && InGameSmashHandEffect::IsLarge(areas[i]);
        // Delays add up. Areas of 2x2, 2x2 and 3x3 start at 0, 0.15 and 0.45 seconds, and the
        // result is 0.45 + 0.9 + 0.5 = 1.85. Without areas it is still 1.4.
        if (i > 0) delay += isGrandFinale ? SECONDS_BEFORE_LARGE_HAND : SECONDS_BETWEEN_HANDS;
        Display(areas[i], delay);
    }
    return delay + InGameSmashHandEffect::ATTACK_DELAY + SECONDS_AFTER_HIT;
}

static void Smash(const InGameSplashAttackInfo& area) {
    const std::vector<int> cells = area.GetIndice();
    BlockRemovalManager::it().RemoveBySmashHand(area.index, cells);
    if (InGameSmashHandEffect::IsLarge(area)) LayerManager::it().BlockLayer()->Effector()->DisplayTensionAround(cells);
}

void InGameSmashHandController::Display(const InGameSplashAttackInfo& area, float delay) {
    const auto hand = Template::LoadFor<InGameSmashHandEffect>(InGameSmashHandEffect::PREFAB_PATH)
                          ->Instantiate<InGameSmashHandEffect>();
    _hands.push_back(hand);
    // The blow falls after this call has returned, so the callback holds its own copy of the area.
    hand->Display(
        area, delay, [area] { Smash(area); }, [hand] { GameObject::Destroy(hand->gameObject); });
}

void InGameSmashHandController::Clear() {
    // Finished hands have been destroyed by their own callback but are still listed, hence the
    // test.
    for (const Ref<InGameSmashHandEffect>& hand : std::exchange(_hands, {}))
        if (hand) GameObject::Destroy(hand->gameObject);
}
