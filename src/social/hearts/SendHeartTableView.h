#pragma once

#include <memory>
#include <vector>

#include "ui/QORVerticalTableView.h"

class IFriendPicker;
namespace ServerDatas {
struct Friend;
}

// Friends on cards, several in a line.
class SendHeartTableView : public QORVerticalTableView {
public:
    using Friends = std::vector<std::shared_ptr<ServerDatas::Friend>>;

    void Reset(Friends inFriendList, IFriendPicker& parent);  // nobody is picked any more; Refresh shows them

protected:
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;

private:
    Friends _friendList;
    IFriendPicker* _parent = nullptr;  // the popup that it lies in
};
