#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/values/OrderedMap.h"

// What Tamsin throws onto the board in this stage, and after which turn. The setting "tamsin_support_item" says so:
//
//   {"item": [{"id": "109,103", "count": "1,2", "ratio": 3}, {"id": "101", "ratio": 7}], "after": 3, "in": 5}
//
// One entry is drawn, by ratios out of ten. She throws it once, after "after" turns and up to "in" more.
class InGameItemTamsin : public Object {
public:
    using Counts = OrderedMap<int, int>;  // by block type; a vertical stripe stands for either

    void Init();  // there is a plan only while she helps
    void ParseData(std::string_view json);
    void SetItem(int blockType, int count, int ratio);
    void SetItem(Counts counts, int ratio);  // in place of an entry with the same types
    void RemoveItem(int blockType);          // removes the entry that has only this type
    void SetTurn(int after, int spread);
    void ClearItemInfo();
    void Clear();

    bool HasItem() const { return !_items.empty(); }
    int TurnCountToCreate() const { return _turnCountToCreate; }
    int GetMaxItemCount() const;

    void Activate(std::function<void()> onLanded);

private:
    static constexpr int DEFAULT_ITEM_ID = 101, DEFAULT_ITEM_CNT = 2, DEFAULT_AFTER_VALUE = 3, DEFAULT_IN_VALUE = 5;
    static constexpr int TOTAL_RATIO = 10, MAX_ITEM_COUNT_WITHOUT_PLAN = 3;

    struct InGameTamsinItemDetail {
        Counts data;
        int totalCount, ratio;
    };

    static bool IsSameTypeItem(const Counts& lhs, const Counts& rhs);
    void CreateItem(const Counts& counts);
    void CreateItemAt(int cell, int blockType);
    void OnCreateItem();

    std::vector<InGameTamsinItemDetail> _items;
    int _turnCountToCreate = 0;
    int _itemCount = 0;  // the items that have yet to land
    std::function<void()> _onActivated;
};
