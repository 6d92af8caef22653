/*
 * Keeps one TimedItem for each timed group and turns active groups into the special blocks of a
 * stage. A table ties each group key to the event that gives it and to the block it brings. The
 * whole table is worked out when the player's items change, and again when somebody asks for a
 * known group whose time is over. That pass does nothing until the time simulator is ready.
 */
#include "data/model/clocks/InfinityItemChecker.h"

#include <algorithm>

#include "core/lists/RandomUtil.h"
#include "data/PermanentEventExtension.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/TimeSimulator.h"
#include "data/statics/Setting.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/EBlockType.h"

namespace {

struct TimedGroup {
    ItemExtension::EGROUP_KEY key;
    PermanentEventExtension::EEventId event;
    int block = -1;  // that it puts on the board; for tacos see AddTacos
};

constexpr TimedGroup TIMED_GROUPS[] = {
    {ItemExtension::INFINITY_ZUDAVU, PermanentEventExtension::INFINITY_ZUDAVU},
    {ItemExtension::INFINITY_SKUNK, PermanentEventExtension::INFINITY_SKUNK},
    {ItemExtension::INFINITY_CLEANER, PermanentEventExtension::INFINITY_CLEANER},
    {ItemExtension::INFINITY_FERROW, PermanentEventExtension::INFINITY_FERROW},
    {ItemExtension::INFINITY_TACO, PermanentEventExtension::NONE},
    {ItemExtension::INFINITY_WAFFLE, PermanentEventExtension::NONE, EBlockType::SPECIAL_CROSS},
    {ItemExtension::INFINITY_HAMBURGER, PermanentEventExtension::NONE, EBlockType::SPECIAL_MATCH_LT},
    {ItemExtension::INFINITY_BUTTERFLY, PermanentEventExtension::NONE, EBlockType::SPECIAL_RAINBOW},
    {ItemExtension::INFINITY_SEASONAL_DECO_ITEM, PermanentEventExtension::INFINITY_SEASONAL_DECO_DOUBLE_EVENT},
};

const TimedGroup* FindTimedGroup(int key) {
    // Keys outside the table give null, which callers have to test for.
    const auto found = std::ranges::find(TIMED_GROUPS, key, &TimedGroup::key);
    return found == std::end(TIMED_GROUPS) ? nullptr : found;
}

int AnyTaco() {
    return RandomUtil::GetRandomTrueFalse() ? EBlockType::SPECIAL_MATCH_4_V : EBlockType::SPECIAL_MATCH_4_H;
}

// Mostly by chance, with a leaning towards having both directions.
void AddTacos(std::vector<int>& types, int count) {
    const auto has = [&types](int type) { return std::ranges::count(types, type) > 0; };
    const int base = AnyTaco();
    // Taking one direction from the sum of both leaves the other: V + H - V is H.
    const int other = EBlockType::SPECIAL_MATCH_4_V + EBlockType::SPECIAL_MATCH_4_H - base;
    // Say base is V and the list is empty. A first V is surely followed by H, but after a first H
    // the next is by chance again, since base isn't there yet.
    for (int i = 0; i < count; ++i) types.push_back(has(base) && !has(other) ? other : AnyTaco());
}

}  // namespace

InfinityItemChecker::InfinityItemChecker(ServerModel& model) : _model(model) {
    model.AddEventListener(*this, EEventListenerKey::item_set);
}

void InfinityItemChecker::Clear() {
    _model.RemoveEventListener(*this);
    _infinitySpecialBlockCounts.reset();
}

TimeSpan InfinityItemChecker::GetLeftTime(int groupKey) {
    const auto group = _groups.find(groupKey);
    // A group that was never worked out counts as over, and asking for it starts no update.
    if (group == _groups.end()) return {};
    // This works out the whole table, not just this group. The iterator stays valid, because
    // inserting into a std::map moves no entries.
    if (group->second.LeftTime() <= TimeSpan()) UpdateData();
    return group->second.LeftTime();
}

// Unlike GetLeftTime this refreshes nothing: it compares the ends found by the last update with
// the server's time now. Both ends of the key range belong to it.
bool InfinityItemChecker::HasPassiveItems() const {
    return std::ranges::any_of(_groups, [](const auto& group) {
        return group.first >= ItemExtension::INFINITY_PASSIVE_ITEM_START &&
               group.first <= ItemExtension::INFINITY_PASSIVE_ITEM_END && group.second.LeftTime() > TimeSpan();
    });
}

float InfinityItemChecker::GetSeasonalDecoCountScale() {
    return IsActive(ItemExtension::INFINITY_SEASONAL_DECO_ITEM) ? 2 : 1;
}

std::vector<int> InfinityItemChecker::GetActiveSpecialBlockItems() {
    std::vector<int> active;
    for (const ItemExtension::EGROUP_KEY key : ItemExtension::infinityInGameBlockItems)
        if (IsActive(key)) active.push_back(key);
    return active;
}

std::vector<int> InfinityItemChecker::GetInfinitySpecialBlockTypes(const std::vector<int>& groupKeys) {
    const std::map<int, int>& counts = GetInfinitySpecialBlockCounts();
    std::vector<int> types;
    for (const int key : groupKeys) {
        // A group that the setting doesn't list brings one block. A negative number becomes 0,
        // since the cast to size_t below would turn it into a huge count.
        const int count = counts.contains(key) ? std::max(counts.at(key), 0) : 1;
        const TimedGroup* group = FindTimedGroup(key);
        // Tacos have no block in the table, as their direction is drawn for each one. Other groups
        // without a block add nothing.
        if (key == ItemExtension::INFINITY_TACO) AddTacos(types, count);
        else if (group && group->block >= 0) types.insert(types.end(), size_t(count), group->block);
    }
    return types;
}

// How many special sweets each endless booster brings
static constexpr Setting INGAME_INFINITY_SPECIAL_BLOCK_EACH_COUNT{"ingame_infinity_special_block_each_count",
                                                                  "11001:2,12001:2,13001:1,14001:1"};

const std::map<int, int>& InfinityItemChecker::GetInfinitySpecialBlockCounts() {
    // Parsed at the first call and kept until Clear, which also ends the life of the returned
    // reference. The optional tells an empty result from one that wasn't parsed yet.
    if (!_infinitySpecialBlockCounts)
        _infinitySpecialBlockCounts = ItemExtension::ParseNumbersById(INGAME_INFINITY_SPECIAL_BLOCK_EACH_COUNT());
    return *_infinitySpecialBlockCounts;
}

int InfinityItemChecker::GetPermanentEventId(int groupKey) {
    const TimedGroup* group = FindTimedGroup(groupKey);
    return group ? group->event : PermanentEventExtension::NONE;
}

void InfinityItemChecker::UpdateData() {
    // TimeSimulator marks itself ready before it asks the model to refresh the infinity items, so
    // an update coming from there passes this test.
    if (!_model.timeSimulator || !_model.timeSimulator->isReady()) return;
    for (const TimedGroup& group : TIMED_GROUPS) UpdateData(group.key);
}

void InfinityItemChecker::UpdateData(int groupKey) {
    // A timer is built only for a new key. One that exists is kept, and with it the memory of
    // which gift it has asked for and how long it pauses after a refusal.
    _groups.try_emplace(groupKey, _model, groupKey, GetPermanentEventId(groupKey)).first->second.Update();
}

void InfinityItemChecker::ReceiveEvent(EEventListenerKey key) {
    if (key == EEventListenerKey::item_set) UpdateData();
}
