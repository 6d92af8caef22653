/*
 * Writes book lines from two sides. Messages about goods, flags and payments are noted as they
 * arrive, while rewards on the screen have to be found by Look, which compares the screen with
 * what it remembers from its last call. Both end in Note, and the Outage hears of rewards from
 * both.
 */
#include "tools/journey/DeviceBook.h"

#include <algorithm>
#include <utility>

#include "engine/files/Files.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "engine/values/TypeName.h"
#include "server/UnseenRewards.h"
#include "server/offline/DeviceChanges.h"
#include "tools/PretendStore.h"
#include "tools/journey/Outage.h"
#include "ui/popup/PopupManager.h"
#include "ui/rewards/AllClearRewardIcon.h"
#include "ui/rewards/PopupCommonReward.h"

DeviceBook::DeviceBook(Outage& outage) : _outage(outage) {
    MessageBroker::Subscribe<MessageGoodsChanged>(*this, [](const auto& change) { Note("goods", change.entry); });
    // The flag of unseen rewards is written as its whole new value, even if that is the old one;
    // another flag only when it differs, as "flag|KEY|BEFORE|NOW".
    MessageBroker::Subscribe<MessageFlagChanged>(*this, [this](const auto& change) {
        const bool isOfRewards = change.key == UnseenRewards::FLAG.Name();
        if (isOfRewards) Note("unseen", change.now);
        else if (change.before != change.now) Note("flag", change.key + "|" + change.before + "|" + change.now);
        // Only a longer value tells of a new reward. The line is noted first, since the outage may
        // end the game here.
        if (isOfRewards && change.now.size() > change.before.size()) _outage.OnReward("paid");
    });
    MessageBroker::Subscribe<PretendStore::MessagePaid>(*this, [](const auto& paid) { Note("paid", paid.orderId); });
}

void DeviceBook::Note(std::string_view kind, const std::string& text) {
    Files::Append(Files::SaveFolder() + "/book", Text::Format("{0}|{1}\n", kind, text));
}

// Each reward has an icon of its own, which is there for as long as it is shown. Only one kind of popup draws plain
// pictures.
void DeviceBook::Look() {
    std::erase_if(_icons, [](const auto& icon) { return !icon; });
    std::string shown;
    for (const auto& icon : GameObject::FindComponents<AllClearRewardIcon>()) {
        const bool isItem = !icon->rewardData().name().empty();  // and no picture of something else
        if (!isItem || std::ranges::count(_icons, icon) > 0) continue;
        _icons.push_back(icon);
        shown += (shown.empty() ? "" : ",") + icon->rewardData().ToString();
    }
    Ref<QorPopup> top = PopupManager::Instance().topPopup();
    // With the popup of the last look in its place, the comparison below finds no change, so a new
    // one is read at the first look after it has opened.
    if (top && top->IsAnimating()) top = _popup;  // until it has opened
    const QorPopup* popup = top.Get();
    if (std::exchange(_popup, top) != top && dynamic_cast<const PopupCommonReward*>(popup))
        shown = popup->GetParam<std::string>("item_ids");
    if (shown.empty()) return;
    _outage.OnReward("shown");
    Note("shown", Text::Format("{0}|{1}", popup ? ShortTypeName(typeid(*popup)) : "", shown));
}
