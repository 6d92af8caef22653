#include "puzzle/blocks/BlockRules.h"

#include <bitset>

using namespace EBlockTypeUtil;

namespace {

std::bitset<BlockRule::KNOWN> listed;

// What holds for every type without a list: no block, what a stage doesn't know, the tools' own.
BlockRule* const FOR_OTHERS[] = {&IsSlidableBlock,          &IsSwappableType,           &IsGettingAttackByRainbowMatch,
                                 &IsRemovalbleByOneShot,    &IsRemovableBySpecialBlock, &IsRemovableByAxItem,
                                 &IsTramRemovableBlockType, &IsAttackableByCrossBlock,  &IsAttackableByHoneyBeeBlock,
                                 &IsPoppingBlockTarget,     &IsToasterBreadTarget,      &CanChangeToSeaTile};

}  // namespace

BlockRules::Fact::Fact(LevelOf level)
    : note([first = level.first](int type) {
          for (BlockNumber* number : {&GetPrimaryTypeId, &GetTypeBaseId, &GetLowestLayer, &ConvertMissionId})
              number->Set(type, first);
      }) {}

BlockRules::BlockRules(std::initializer_list<Row> rows) {
    [[maybe_unused]] static const bool othersAreKnown = [] {  // since lists come in any order while the program starts
        for (BlockRule* rule : FOR_OTHERS) {
            rule->_types.fill(~std::uint64_t(0));
            rule->_holdsForOthers = true;
        }
        return true;
    }();
    for (const Row& row : rows) {
        for (int type = row.types.first; type <= row.types.last; ++type) {
            if (!listed[size_t(type)])
                for (BlockRule* rule : FOR_OTHERS) rule->Set(type, false);
            listed[size_t(type)] = true;
            for (const Fact& fact : row.facts) fact.note(type);
        }
    }
}

// The blocks of this folder.
namespace EBlockTypeUtil {

static const BlockRules normalRules{
    {{RANDOM, NORMAL_7},
     {IsSlidableBlock, IsSwappableType, IsShufflableType, IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot,
      IsRemovableBySpecialBlock, IsRemovableByAxItem, IsTramRemovableBlockType, IsAttackableByCrossBlock,
      IsAttackableByHoneyBeeBlock, IsPoppingBlockTarget, IsToasterBreadTarget, CanChangeToSeaTile}},
    {{RANDOM, NORMAL_7}, {GetPrimaryTypeId.Is(RANDOM)}},
    {{NORMAL_1, NORMAL_7},
     {IsReplaceable, IsMatchableType, IsMatchableWithRainbow, IsRemovableByChildBlock, IsCrossBlockTrackingTarget,
      IsJellyAttackableType, IsAbleToBeLockedByShield, IsAttackableBoardTile, IsTensionable, HasCutionAnimation,
      IsMissionType, IsBlockFlyingToMissionUI, IsBlockHavingMaxCount, IsValidDeliveryBoxItemType,
      GetShieldPriority.Is(1), GetMoreFlightMilliseconds.Is(400), GetMillisecondsOnGoal.Is(400)}},
    {{NORMAL_1, NORMAL_6}, {GetTargetPriority.Is(5)}},
    {NORMAL_1, {HasSliceBlockImage}},
    {{NORMAL_3, NORMAL_4}, {HasSliceBlockImage}},
    {NORMAL_6, {HasSliceBlockImage}},
    {EMPTY_BLOCK,
     {IsGettingAttackByRainbowMatch, IsRemovalbleByOneShot, IsRemovableBySpecialBlock, IsRemovableByAxItem,
      IsAttackableByCrossBlock, IsAttackableByHoneyBeeBlock, IsPoppingBlockTarget, IsToasterBreadTarget,
      CanChangeToSeaTile}},
    {{RANDOM, NORMAL_7}, {GetTemplate.Is({"NormalBlock", "Prefabs/Effects/InGame/Blocks/FX1_block1/NormalBlock", 20})}},
    {NORMAL_1, {GetStageWord.Is("apple")}},
    {NORMAL_2, {GetStageWord.Is("star")}},
    {NORMAL_3, {GetStageWord.Is("pear")}},
    {NORMAL_4, {GetStageWord.Is("drop")}},
    {NORMAL_5, {GetStageWord.Is("gem")}},
    {NORMAL_6, {GetStageWord.Is("toffee")}},
    {NORMAL_7, {GetStageWord.Is("flower")}},
    {EMPTY_BLOCK, {GetTemplate.Is({"EmptyChildBlock", "Prefabs/Ingame/Blocks/EmptyChildBlock"})}},
};

}  // namespace EBlockTypeUtil
