/*
 * Declares a table cell that holds a fixed number of friend cards, a number that the table reads
 * from its template to work out how many cells it needs.
 */
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "ui/QORVerticalTableViewCell.h"

class IFriendPicker;
class PrefabHeartCell;
namespace ServerDatas {
struct Friend;
}

// A line of cards, as many as its template says.
class PrefabHeartCellGroup : public QORVerticalTableViewCell {
public:
    int CardCount() const { return _cardCount; }
    void Reset(std::span<const std::shared_ptr<ServerDatas::Friend>> friendList, IFriendPicker& parent);
    void Describe(Fields& field) override;

private:
    static constexpr float CARD_DISTANCE = 162;

    Ref<PrefabHeartCell> m_sampleCell;
    int _cardCount = 6;
    // A place holds no card until a friend first needs it.
    std::vector<Ref<PrefabHeartCell>> prefabCell;
};
