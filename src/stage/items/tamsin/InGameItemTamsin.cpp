/*
 * Keeps the plan for Tamsin's help and carries it out. Init reads the plan from the setting while
 * her support is on, or SetItem and SetTurn fill it in directly. Activate draws one entry, finds
 * cells for its items and places them. _itemCount follows the items under way, and when it reaches
 * 0 the plan is cleared and the caller is told.
 */
#include "stage/items/tamsin/InGameItemTamsin.h"

#include <algorithm>
#include <utility>

#include "core/lists/RandomUtil.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/TamsinSupportChecker.h"
#include "data/statics/Setting.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/cleaner/RobotCleanerPosFinder.h"
#include "stage/items/InGameItemManager.h"
#include "stage/items/effects/InGameItemEffector.h"

// What Tamsin brings to a stage that is lost often, and in which moves
static constexpr Setting TAMSIN_SUPPORT_ITEM{"tamsin_support_item",
                                             R"({"item":[{"id":"101","count":"2"}],"after":3,"in":5})"};

void InGameItemTamsin::Init() {
    if (!ServerModel::Instance().TamsinSupportChecker->IsPlaying()) return;
    ParseData(TAMSIN_SUPPORT_ITEM());
}

void InGameItemTamsin::ParseData(std::string_view json) {
    const auto number = [](std::string_view text, int otherwise) { return Text::ParseInt(text).value_or(otherwise); };
    Json plan = Json::Parse(json);
    // A setting without "item" is replaced as a whole, so its turns come from the usual plan too.
    if (!plan.Has("item")) plan = Json::Parse(TAMSIN_SUPPORT_ITEM.Usual());
    for (const Json entry : plan["item"].Items()) {
        const auto types = Text::Split(entry["id"].AsText(), ',');
        auto numbers = Text::Split(entry["count"].AsText(), ',');
        // Types without a count get an empty text, which turns into the default. "109,103" with
        // the count "1" gives one of 109 and two of 103.
        numbers.resize(types.size());
        Counts counts;
        for (size_t i = 0; i < types.size(); ++i)
            counts.Set(number(types[i], DEFAULT_ITEM_ID), number(numbers[i], DEFAULT_ITEM_CNT));
        // An entry without a ratio gets all ten parts, so it is sure to be drawn if it comes
        // first.
        SetItem(std::move(counts), number(entry["ratio"].AsText(), TOTAL_RATIO));
    }
    SetTurn(number(plan["after"].AsText(), DEFAULT_AFTER_VALUE), number(plan["in"].AsText(), DEFAULT_IN_VALUE));
}

void InGameItemTamsin::SetItem(int blockType, int count, int ratio) {
    Counts counts;
    counts.Set(blockType, count);
    SetItem(std::move(counts), ratio);
}

void InGameItemTamsin::SetItem(Counts counts, int ratio) {
    int total = 0;
    for (const auto& [type, count] : counts) total += count;
    const auto same = std::ranges::find_if(_items, [&](const auto& item) { return IsSameTypeItem(item.data, counts); });
    (same == _items.end() ? _items.emplace_back() : *same) = {std::move(counts), total, ratio};
}

// Types are unique within an entry, so equal sizes settle the other direction. 109,103 against
// 103,109,101 passes the loop but fails with 2 against 3.
bool InGameItemTamsin::IsSameTypeItem(const Counts& lhs, const Counts& rhs) {
    for (const auto& [type, count] : lhs)
        if (!rhs.Has(type)) return false;
    return lhs.Count() == rhs.Count();
}

void InGameItemTamsin::RemoveItem(int blockType) {
    // An entry for 109 and 103 stays when 103 is removed.
    std::erase_if(_items, [&](const auto& item) { return item.data.Count() == 1 && item.data.Has(blockType); });
}

void InGameItemTamsin::SetTurn(int after, int spread) {
    // With 3 and 5 the turn lies between 3 and 8. Values out of range leave the last turn in
    // place.
    if (after >= 1 && spread >= 0) _turnCountToCreate = after + Random::Int(0, spread + 1);
}

int InGameItemTamsin::GetMaxItemCount() const {
    if (_items.empty()) return MAX_ITEM_COUNT_WITHOUT_PLAN;
    return std::ranges::max_element(_items, {}, &InGameTamsinItemDetail::totalCount)->totalCount;
}

void InGameItemTamsin::ClearItemInfo() {
    _items.clear();
    _turnCountToCreate = -1;
}

void InGameItemTamsin::Clear() {
    ClearItemInfo();
    // An item that lands after this counts down from -1 and never meets 0, so it can't report an
    // end.
    _itemCount = -1;
    _onActivated = {};
}

// The plan ends also when the draw gives nothing: she would come again with every move, and never throw.
void InGameItemTamsin::Activate(std::function<void()> onLanded) {
    _onActivated = std::move(onLanded);
    _itemCount = 1;  // holds the end back until all are on their way
    int draw = Random::Int(1, TOTAL_RATIO + 1);
    for (const InGameTamsinItemDetail& item : _items) {
        // Takes the ratios off the draw one by one. With 3 and 7, a draw of 4 leaves 1 after the
        // first entry and picks the second. A single entry of 3 is missed by draws from 4 to 10.
        if ((draw -= item.ratio) > 0) continue;
        CreateItem(item.data);
        break;
    }
    // Gives back the 1 from above. With two items the count goes from 1 to 3, here to 2, and to 0
    // as they land. With none it ends at once.
    OnCreateItem();
}

void InGameItemTamsin::CreateItem(const Counts& counts) {
    RobotCleanerPosFinder finder;
    finder.Init(false, true);
    for (const auto& [type, count] : counts)
        for (int i = 0; i < count; ++i) {
            const int cell = finder.GetAttackTarget();
            const bool isTurned = type == EBlockType::SPECIAL_MATCH_4_V && RandomUtil::GetRandomTrueFalse();
            // Without a free target the item is dropped and never counted, so the end doesn't wait
            // for it.
            if (cell >= 0) CreateItemAt(cell, isTurned ? int(EBlockType::SPECIAL_MATCH_4_H) : type);
        }
}

void InGameItemTamsin::CreateItemAt(int cell, int blockType) {
    ++_itemCount;
    const auto onPlaced = WhileThere(*this, [this](Ref<Block>) { OnCreateItem(); });
    const auto place = [=] { LayerManager::it().BlockLayer()->ChangeBlock(cell, blockType, onPlaced); };
    if (const auto effector = InGameItemManager::it().Effector()) effector->DisplayTamsinSupporterItem(cell, place);
    else place();
}

void InGameItemTamsin::OnCreateItem() {
    if (--_itemCount != 0) return;
    ClearItemInfo();
    // The callback is taken out before it runs, so it may call Activate again without its new
    // callback being lost.
    if (const auto landed = std::exchange(_onActivated, {})) landed();
}
