#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string_view>

#include "engine/objects/Object.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/blocks/effects/EInGameEffect.h"

class Json;
class ObstacleController;
class StageData;
struct MissionObjectData;

// All about blocks of one kind. A folder that has blocks of its own says in a file like HoneyRules.cpp which rules
// hold for them, what stage files call them, and which template they are made from. EBlockType.h says what each rule
// means. Later rows add to the earlier ones:
//
//   namespace EBlockTypeUtil {
//
//   static const BlockRules plumRules{
//       {{PLUM_LV_1, PLUM_LV_2},
//        {IsLevelOf(PLUM_LV_1), IsSlidableBlock, IsRemovableByAroundMatch, GetTargetPriority.Is(25)}},
//       {PLUM_LV_1, {IsRemovalbleByOneShot}},
//       {{PLUM_LV_1, PLUM_LV_2}, {GetStageWord.Is("plum"), GetTemplate.Is({"PlumBlock", "Prefabs/…/PlumBlock"})}},
//   };
//
//   }  // namespace EBlockTypeUtil
//
// `RULES=keep ./test puzzle/blocks` shows what has come of it, beside all others.
class BlockRules {
public:
    struct Types {  // one type, or those from the first to the last
        int first, last;
        Types(int type) : first(type), last(type) {}
        Types(int first, int last) : first(first), last(last) {}
    };
    struct LevelOf {
        int first;
    };
    struct Fact {
        std::function<void(int type)> note;
        Fact(LevelOf level);
        Fact(BlockRule& rule) : note([&rule](int type) { rule.Set(type, true); }) {}
        template <class Given> Fact(Given given) : note([given](int type) { given.about.Set(type, given.value); }) {}
    };
    struct Row {
        Types types;
        std::initializer_list<Fact> facts;
    };
    BlockRules(std::initializer_list<Row> rows);
};

// What blocks have to say beyond numbers. In the lists, GetStageWord.Is("plum").
template <class T> class BlockDetail {
public:
    T operator()(int type) const {
        return std::uint32_t(type) < BlockRule::KNOWN ? _details[std::uint32_t(type)] : T();
    }
    struct Given {
        BlockDetail& about;
        T value;
    };
    Given Is(T value) { return {*this, value}; }

private:
    friend class BlockRules;
    void Set(int type, T value) { _details.at(size_t(type)) = value; }

    std::array<T, BlockRule::KNOWN> _details{};
};

// The name of a row's first type in stage files (StageText.h); "plum 2" is the second one. Some have a record there.
struct BlockWord {
    using AddRecord = void (*)(MissionObjectData& records, const Json& json);
    constexpr BlockWord(const char* word = "", AddRecord addRecord = nullptr) : word(word), addRecord(addRecord) {}

    std::string_view word;
    AddRecord addRecord;
};

struct BlockTemplate {
    const char* className = nullptr;
    const char* path = nullptr;
    int kept = 0;  // blocks that stay for the next level of a tube run
};

struct PreparedEffect {
    PlayableEffect effect;
    int count = 0;
};

// What acts for all blocks of a kind (ObstacleController.h), on the stages that have some or that say so themselves.
struct BlockController {
    using Make = Owned<ObstacleController> (*)();
    using IsNeeded = bool (*)(const StageData& stage);
    constexpr BlockController(Make make = nullptr, IsNeeded isNeededBy = nullptr)
        : make(make), isNeededBy(isNeededBy) {}

    Make make;
    IsNeeded isNeededBy;
};

namespace EBlockTypeUtil {
using namespace EBlockType;

inline BlockDetail<BlockWord> GetStageWord;
inline BlockDetail<BlockTemplate> GetTemplate;         // none for what the board can't hold
inline BlockDetail<PreparedEffect> GetPreparedEffect;  // made while a stage loads that has such blocks
inline BlockDetail<BlockController> GetController;
inline BlockDetail<std::string_view> GetOwnName;  // of those whose GetName isn't their number

// A hit turns a level into the one below it. All levels share a pool and a goal, and attackers plan a hit for each.
inline BlockRules::LevelOf IsLevelOf(int first) { return {first}; }
}  // namespace EBlockTypeUtil
