/*
 * Spreads a list of friends over the cells of a table, and fills a cell from its slice of the list
 * when ResetCell is called for it.
 */
#include "social/hearts/SendHeartTableView.h"

#include <algorithm>
#include <span>

#include "engine/objects/ComponentClasses.h"
#include "social/hearts/IFriendPicker.h"
#include "social/hearts/PrefabHeartCellGroup.h"

COMPONENT(SendHeartTableView);

void SendHeartTableView::Reset(Friends inFriendList, IFriendPicker& parent) {
    _parent = &parent;
    _parent->ClearSelectedHeartFriend();
    _friendList = std::move(inFriendList);
    const int cards = Cast<PrefabHeartCellGroup>(_templateCell)->CardCount();
    // Rounds up: 13 friends with 6 cards to a cell need (13 + 5) / 6 = 3 cells.
    SetTotalCellCount((int(_friendList.size()) + cards - 1) / cards);
}

void SendHeartTableView::ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) {
    const auto group = Cast<PrefabHeartCellGroup>(cell);
    // The last slice may be short: with 13 friends and first at 12, min(6, 1) leaves one card.
    const size_t cards = size_t(group->CardCount()), first = size_t(line * _cellCountPerLine + place) * cards;
    group->Reset(std::span(_friendList).subspan(first, std::min(cards, _friendList.size() - first)), *_parent);
}
