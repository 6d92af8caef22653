#pragma once

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "ui/QORVerticalTableView.h"

class PopupHeartBox;
struct MessageInfo;
namespace ServerDatas {
struct Message;
}

// The list of the inbox. It takes messages that have had their day off the server, folds the hearts of the team, those
// of friends and their requests into a row each, and accepts what the player taps. A message stays in the box until the
// server has accepted it.
class MessageBoxTableView : public QORVerticalTableView {
public:
    using Entry = std::shared_ptr<MessageInfo>;
    using Entries = std::vector<Entry>;

    void Reset(PopupHeartBox& parent);  // reads the inbox anew; Refresh shows it
    const Entries& GetEntries() const { return _msgList; }

    // The buttons of the rows.
    void OnAccept_PopupMessage(Entry msgInfo);
    void OnAccept_MsgList(const Entries& msgInfoList);  // hearts, or requests of friends

protected:
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;

private:
    Entries GenerateMsgInfoList();
    static bool IsOutdated(const ServerDatas::Message& message, std::set<std::string>& senders);
    static void AddJukeboxOffer(Entries& entries);
    void AddAdvert(Entries& entries) const;
    static void DeleteMessages(const std::vector<std::string>& ids);
    void Rebuild();

    void AskToDelete(const Entry& msgInfo);
    void AskForAddress(const Entry& msgInfo);
    void OpenJukeboxShop();
    void Accept(const Entry& msgInfo);
    void TellOfExpiry(const Entry& msgInfo);
    void OnAcceptServerCallback(const Entry& msgInfo, bool isSuccess);
    void AcceptHearts(const Entries& hearts);
    void AnswerRequests(const Entries& requests);

    Ref<PopupHeartBox> _parent;
    Entries _msgList;  // as they are listed
    Entries _msgHeartTeamList, _msgHeartSendList, _msgHeartRequestList, _msgNormalList;
};
