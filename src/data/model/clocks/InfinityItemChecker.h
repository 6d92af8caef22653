#pragma once

#include <map>
#include <optional>
#include <vector>

#include "data/ItemExtension.h"
#include "data/model/ServerModelListeners.h"
#include "data/model/clocks/TimedItem.h"

// What else runs for a time, by the key of its group: boosters that don't run out, special blocks at the start of each
// stage, and double points for a season's decorations. Nothing runs before the server's time is known.
class InfinityItemChecker : public Object, public IServerModelListener {
public:
    explicit InfinityItemChecker(ServerModel& model);
    void Clear();  // stops following the player's items

    TimeSpan GetLeftTime(int groupKey);  // 0 or less when it is over
    bool IsActive(ItemExtension::EGROUP_KEY groupKey) { return TimedItem::IsRunning(GetLeftTime(groupKey)); }
    bool IsActive(int itemId) { return IsActive(ItemExtension::ConvertItemIdToItemGroupKey(itemId)); }  // 3001, say
    bool HasPassiveItems() const;  // one of the boosters doesn't run out
    float GetSeasonalDecoCountScale();

    // The special blocks with which a stage begins.
    bool HasActiveSpecialBlockItems() { return !GetActiveSpecialBlockItems().empty(); }
    std::vector<int> GetActiveSpecialBlockItems();                                     // group keys
    std::vector<int> GetInfinitySpecialBlockTypes(const std::vector<int>& groupKeys);  // a block type for each block
    const std::map<int, int>& GetInfinitySpecialBlockCounts();                         // by group key

    static int GetPermanentEventId(int groupKey);  // of the event that gives it, or -1

    void UpdateData();
    void UpdateData(int groupKey);
    void ReceiveEvent(EEventListenerKey key) override;

private:
    ServerModel& _model;
    std::map<int, TimedItem> _groups;  // those that were worked out
    std::optional<std::map<int, int>> _infinitySpecialBlockCounts;
};
