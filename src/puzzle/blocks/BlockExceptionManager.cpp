/*
 * Turns a text of rules into a map from each winning type to the types it beats, and uses it to
 * name the block that must leave a shared cell. The text is parsed at the first question, or again
 * whenever SetPriorityExceptionRemoval is called, which replaces the old rules.
 */
#include "puzzle/blocks/BlockExceptionManager.h"

#include <algorithm>
#include <string>

#include "core/ExtensionMethod.h"
#include "data/statics/Setting.h"
#include "engine/Single.h"
#include "puzzle/blocks/Block.h"

BlockExceptionManager& BlockExceptionManager::it() { return Single<BlockExceptionManager>(); }

// The parts are views into the text, which must outlive them. A text without the delimiter comes
// back as one part.
static std::vector<std::string_view> Split(std::string_view text, char delimiter) {
    std::vector<std::string_view> parts;
    for (size_t end; (end = text.find(delimiter)) != std::string_view::npos; text.remove_prefix(end + 1))
        parts.push_back(text.substr(0, end));
    parts.push_back(text);
    return parts;
}

// Which of two blocks that share a cell stays: "246>*" keeps type 246 in place of any other
static constexpr Setting INGAME_PRIORITY_TO_REMOVE_BLOCK_ON_EXCEPTION{"ingame_priority_to_remove_block_on_exception",
                                                                      ""};

void BlockExceptionManager::SetPriorityExceptionRemoval() {
    _isRead = true;
    _priorityExceptionRemoval.Clear();
    const std::string rules = INGAME_PRIORITY_TO_REMOVE_BLOCK_ON_EXCEPTION();
    for (std::string_view rule : Split(rules, ',')) {
        const bool isHighFirst = rule.find('>') != std::string_view::npos;
        const auto sides = Split(rule, isHighFirst ? '>' : '<');
        // "5>1" and "1<5" both give 5 as high and 1 as low. A rule that doesn't split into exactly
        // two sides is skipped.
        if (sides.size() == 2) AddPriorityExceptionRemoval(sides[isHighFirst ? 0 : 1], sides[isHighFirst ? 1 : 0]);
    }
}

void BlockExceptionManager::AddPriorityExceptionRemoval(std::string_view high, std::string_view low) {
    if (high.empty() || low.empty()) return;
    for (std::string_view winner : Split(high, '-')) {
        // Winners named in several rules gather all their losers in one list.
        std::vector<int>& beaten = _priorityExceptionRemoval[ExtensionMethod::IntValue(winner)];
        if (low == "*") beaten.push_back(EVERY_TYPE);
        else
            for (std::string_view loser : Split(low, '-')) beaten.push_back(ExtensionMethod::IntValue(loser));
    }
}

// Neither block may be null.
Ref<Block> BlockExceptionManager::GetTargetToRemoveByException(Ref<Block> oldBlock, Ref<Block> newBlock) {
    if (!_isRead) SetPriorityExceptionRemoval();
    const auto beats = [this](const Ref<Block>& block, int type) {
        const auto* beaten = _priorityExceptionRemoval.Find(block->Type());
        return beaten && std::ranges::find(*beaten, type) != beaten->end();
    };
    // A type that beats every other still doesn't beat its own, and then both may stay.
    if (beats(oldBlock, EVERY_TYPE)) return oldBlock->Type() == newBlock->Type() ? nullptr : newBlock;
    // Only the old block's rules are asked. With "1<5", an old 5 sends a new 1 away; an old 1
    // goes, as does any old block that no rule protects.
    return beats(oldBlock, newBlock->Type()) ? newBlock : oldBlock;
}
