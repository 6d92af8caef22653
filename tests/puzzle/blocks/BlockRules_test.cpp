/*
 * Writes down what the block rules answer for each type and compares the text with the one kept
 * beside the test. Facts and Numbers describe a single type, AllTypes runs such a description over
 * the types and joins equal neighbours, and OtherTargets adds floors and bubble wrap. The last
 * test puts these parts together and then searches the header for rules that GROUPS does not name.
 * The other test checks that the levels of a block differ by one layer each.
 */
#include <gtest/gtest.h>

#include <functional>
#include <regex>
#include <set>

#include "WrittenDown.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/obstacles/cross/CrossBlockTargetPriority.h"

// rules.txt shows for each type of block all rules that hold for it, so that a change of one rule, or a new obstacle,
// shows as a whole in its diff. `RULES=keep ./test puzzle/blocks` writes it anew.
namespace {

using namespace EBlockTypeUtil;

constexpr const char *SHOWN = "tests/puzzle/blocks/rules.txt", *HEADER = "src/puzzle/blocks/EBlockType.h";

struct NamedRule {
    const char* name;
    bool (*rule)(int type);
};
struct Group {
    const char* title;
    std::vector<NamedRule> rules;
};

// Takes the shown name and the call from the same word, so they can't drift apart. The lambda
// gives functions and callable objects the same signature.
#define RULE(name)                                 \
    {                                              \
        #name, [](int type) { return name(type); } \
    }
// The order of groups and rules is the order in the written text, so moving an entry changes that
// text too.
const std::vector<Group> GROUPS = {
    {"Families",
     {RULE(IsBabyBlock), RULE(IsWoodBlock), RULE(IsBushBlock), RULE(IsDroneBlock), RULE(IsBlenderBlock),
      RULE(IsJellyBlock), RULE(IsCandyBlock), RULE(IsCupCakeBlock), RULE(IsRCSenderBlock), RULE(IsRCReceiverBlock),
      RULE(IsDeliveryBox), RULE(IsHoneyBlock), RULE(IsPaintBucketBlock), RULE(IsBookBlock), RULE(IsIceBox),
      RULE(IsSpecialItemBlock), RULE(IsSpecialEventBlock)}},
    {"How it moves",
     {RULE(IsSlidableBlock), RULE(IsSwappableType), RULE(IsMatchableType), RULE(IsShufflableType),
      RULE(IsSlidableDelayedRemovingBlock), RULE(IsSliadableBlockHavingLayer), RULE(ModifyZPosMovingEachTile)}},
    {"What hits it",
     {RULE(IsReplaceable),
      RULE(IsRemovableByAroundMatch),
      RULE(TensionRequiredOnAroundMatch),
      RULE(HasTensionBySpecialBlock),
      RULE(IsGettingAttackByRainbowMatch),
      RULE(IsMatchableWithRainbow),
      RULE(IsRainbowMatchWithRandomBlock),
      RULE(IsRemovalbleByOneShot),
      RULE(IsBlockHavingLayer),
      RULE(IsNotRemovableType),
      RULE(IsRemovableBySpecialBlock),
      RULE(IsRemovableByRobotCleaner),
      RULE(IsRemovableByAxItem),
      RULE(IsRemovableByChildBlock),
      RULE(IsChildBlockRemovedByParent),
      RULE(IsTramRemovableBlockType),
      RULE(IsAttackableByCrossBlock),
      RULE(IsCrossBlockTrackingTarget),
      RULE(IsAttackableByHoneyBeeBlock),
      RULE(IsJellyAttackableType),
      RULE(IsPoppingBlockTarget),
      RULE(IsToasterBreadTarget),
      RULE(IsAbleToBeLockedByShield),
      RULE(IsAttackableBoardTile),
      RULE(CanChangeToSeaTile),
      RULE(HoldsBackSea),
      RULE(LeavesByItself),
      RULE(IsRemovedAtOnceByBlast)}},
    {"How it looks",
     {RULE(IsOverSizeBlock), RULE(IsMultiTileObject), RULE(IsTensionable), RULE(HasCutionAnimation),
      RULE(IgnoreCutionAnimationInCreation), RULE(HasSlideAnimation), RULE(HasSliceBlockImage), RULE(StaysInDark)}},
    {"The goal it counts for",
     {RULE(IsMissionType), RULE(IsLazyMissionType), RULE(IsFlickeringMissionBlock), RULE(IsBlockFlyingToMissionUI),
      RULE(IsBlockHavingMaxCount)}},
    {"Its levels", {RULE(IsCountedWithItsLevels)}},
    {"For the stage editor",
     {RULE(IsBlockToChangeLayerByNumberKey), RULE(IsValidDeliveryBoxItemType), RULE(IsValidIceBoxItemType)}},
};
#undef RULE

// What else the game asks of a type, where the answer isn't the usual one.
std::string Numbers(int type) {
    std::string text;
    // Shows a value only where it differs from the usual one, which keeps the text short and lets
    // types without peculiarities share a paragraph.
    const auto show = [&text](const char* name, auto answer, auto usual) {
        if (answer != usual) text += Text::Format(" {0} {1}", name, answer);
    };
    show("GetPrimaryTypeId", GetPrimaryTypeId(type), type);
    show("GetTypeBaseId", GetTypeBaseId(type), type);
    show("GetLayerCount", GetLayerCount(type), 1);
    if (const std::vector<int> levels = GetBlockGroupIds(type); !levels.empty())
        text += Text::Format(" GetBlockGroupIds {0} to {1}", levels.front(), levels.back());
    show("GetMaxBlockTarget", GetMaxBlockTarget(type), type);
    show("ConvertMissionId", ConvertMissionId(type), type);
    show("GetRelatedMissionId", GetRelatedMissionId(type), -1);
    // Here the usual answer is that of type 0, not a fixed number, so a change for all types alike
    // does not show.
    show("GetDelayMissionUpdateTime", GetDelayMissionUpdateTime(type, 0), GetDelayMissionUpdateTime(0, 0));
    show("GetMillisecondsOnGoal", GetMillisecondsOnGoal(type), 500);
    show("GetBlenderTargetType", GetBlenderTargetType(type), -1);
    show("GetSkeletonBlockZPos", GetSkeletonBlockZPos(type), 0);
    show("GetMultiTileObjectSize", GetMultiTileObjectSize(type).size(), size_t(1));
    show("GetName", GetName(type), std::to_string(type));
    show("CrossBlockTargetPriority", GetTargetPriority(type), 0);
    show("InGameSplashAttackTargetFinder", GetSplashWeight(type), 0);
    show("ZarUzuziDhieldTargeter", GetShieldPriority(type), 0);
    // Leaves out the heading when nothing differs, as AllTypes takes an empty text to mean that
    // there is nothing to tell.
    return text.empty() ? "" : "  Numbers:" + text + "\n";
}

std::string Facts(int type) {
    std::string text;
    for (const Group& group : GROUPS) {
        // Stays empty if no rule of the group holds, and the group then gets no line.
        std::string names;
        for (const NamedRule& named : group.rules)
            if (named.rule(type)) names += std::string(" ") + named.name;
        if (!names.empty()) text += std::string("  ") + group.title + ":" + names + "\n";
    }
    return text + Numbers(type);
}

// Neighbours for which the same holds share a paragraph.
std::string AllTypes(const std::function<std::string(int type)>& facts) {
    std::string text, last;
    int first = 0;
    // Goes one past the last type, where own is empty, so that the last paragraph is written as
    // well. If 3 to 5 share their facts and 6 differs, the step at 6 finds first = 3 and writes 3
    // to 5. A type that stands alone, with first == type - 1, gets just its number.
    for (int type = 0; type <= EBlockType::EMPTY_BLOCK + 1; ++type) {
        const std::string own = type > EBlockType::EMPTY_BLOCK ? "" : facts(type);
        if (own == last) continue;
        if (!last.empty())
            text +=
                (first == type - 1 ? std::to_string(first) : Text::Format("{0} to {1}", first, type - 1)) + "\n" + last;
        // Moves on even when nothing was written, so a gap of types without facts is not counted
        // into the next paragraph.
        first = type;
        last = own;
    }
    return text;
}

std::string Word(int type) {
    const auto [word, addRecord] = GetStageWord(type);
    return word.empty() ? "" : Text::Format("  In stages: {0}{1}\n", word, addRecord ? ", with a record" : "");
}

std::string Origin(int type) {
    // path is null for a type without a template, and count is 0 without a prepared effect. Either
    // then leaves out its line, and with both missing the type drops out of the text.
    const auto [className, path, kept] = GetTemplate(type);
    const auto [effect, count] = GetPreparedEffect(type);
    const std::string text = path ? Text::Format("  Made from: {0} {1}, kept {2}\n", className, path, kept) : "";
    return count ? text + Text::Format("  Prepared: {0} {1}\n", count, effect.path) : text;
}

// Floors and wraps are struck as well.
std::string OtherTargets() {
    std::string text;
    for (int floor = 0; floor <= EBoardTileType::SPECIAL_BLOCK_ATTACKER; ++floor) {
        // The priority is asked with the floor's number shifted by TYPE_BOARD_TILE_DELTA, the
        // weight with the plain one. A priority of 1 without any weight is the usual case and is
        // left out.
        const int priority = CrossBlockTargetPriority::GetPriority(MissionData::TYPE_BOARD_TILE_DELTA + floor),
                  weight = EBoardTileTypeUtil::GetSplashWeight(floor);
        if (priority != 1 || weight != 0)
            text +=
                Text::Format("Floor {0}\n  Numbers: CrossBlockTargetPriority {1} InGameSplashAttackTargetFinder {2}\n",
                             floor, priority, weight);
    }
    return text + Text::Format("Bubble wrap\n  Numbers: CrossBlockTargetPriority {0}\n",
                               CrossBlockTargetPriority::GetPriority(CrossBlockTargetPriority::BUBBLE_WRAP));
}

}  // namespace

// Without IsLevelOf attackers plan a single hit, and the board has a pool and a goal for each level.
TEST(BlockRules, WhatAHitDoesNotRemoveHasALevelBelow) {
    const std::set<int> others{EBlockType::SPECIAL_DOUBLE_BOMB_LV_2, EBlockType::TRAM,
                               EBlockType::CANDY_LV_2};  // its bag takes a single hit by intent
    for (int type = EBlockType::BLOCK_TYPE_START; type < EBlockType::EMPTY_BLOCK; ++type) {
        if (IsRemovalbleByOneShot(type) || IsNotRemovableType(type) || others.contains(type)) continue;
        EXPECT_TRUE(IsBlockHavingLayer(type)) << type;
        // The levels of a block lie side by side in the numbers, so a type with 3 layers has to
        // follow one with 2. Types that go at a single hit were skipped above, as they need no
        // level below.
        EXPECT_EQ(GetLayerCount(type), GetLayerCount(type - 1) + 1)
            << type << " may lack IsLevelOf, or IsRemovalbleByOneShot";
    }
}

TEST(BlockRules, AreThoseThatAreWrittenDown) {
    // The three runs over the types are kept apart, as a paragraph of shared facts would otherwise
    // be split wherever a stage word or a template differs.
    const std::string rules = AllTypes(Facts) + OtherTargets() + AllTypes(Word) + AllTypes(Origin);
    ExpectWrittenDown(SHOWN, rules, "RULES=keep ./test puzzle/blocks");

    // Each rule of the header is shown.
    std::set<std::string> shown;
    for (const Group& group : GROUPS)
        for (const NamedRule& named : group.rules) shown.insert(named.name);
    const std::string header = Files::Read(HEADER).value();
    // From "inline BlockRule A, B;" the group takes "A, B", which the second pattern splits into
    // names. It stops at "=", so names used in a rule's definition are not taken for declared
    // ones. Both patterns are variables because a regex iterator only points to its pattern.
    const std::regex declaration("inline (?:const )?BlockRule&? ([^;=]+)"), name("\\w+");
    for (std::sregex_iterator rules(header.begin(), header.end(), declaration), end; rules != end; ++rules) {
        // Kept in a variable, as the inner iterator points into this text while it runs.
        const std::string names = rules->str(1);
        for (std::sregex_iterator each(names.begin(), names.end(), name); each != end; ++each)
            EXPECT_TRUE(shown.contains(each->str())) << each->str() << " is missing in GROUPS";
    }
}
