/*
 * Puts friends, ranking places and letters into the server model and opens the popups about hearts
 * and friends as exhibits of the map. ShowRequests prepares its records before it opens the popup.
 * ShowLetters works the other way round: it opens the box first, and a coroutine then replaces the
 * inbox and tells the observers. The remaining popups are shown without preparation.
 */
#include "core/listeners/ObserverManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Friend.h"
#include "data/model/records/Message.h"
#include "data/model/records/friends/FriendRanking.h"
#include "engine/values/Text.h"
#include "gallery/Exhibit.h"
#include "social/PopupHeartBox.h"
#include "social/PopupRegisterCoupon.h"
#include "social/hearts/PopupHeartFull.h"
#include "social/hearts/PopupHeartRequest.h"
#include "social/hearts/PopupSocialLogin.h"
#include "ui/popup/PopupManager.h"

namespace {

// Three friends who ask for a heart; two of them have a place in the ranking.
void ShowRequests() {
    ServerModel& model = ServerModel::Instance();
    model.highLevelSeason = 1;
    // The first entry names std::pair and so fixes the type for the two in braces. The friend with
    // rank 0 gets a ranking record too; 0 is how having no place is written.
    for (const auto& [id, rank] : {std::pair("901", 1), {"902", 3}, {"903", 0}}) {
        const auto known = std::make_shared<ServerDatas::Friend>();
        known->user_id = known->platform_id = id;
        model.friend_set_by_user_id.Set(id, known);
        const auto place = std::make_shared<ServerDatas::FriendRanking>();
        place->user_id = id;
        place->rank = rank;
        model.friend_ranking_list.push_back(place);
    }
    // The same ids as in the loop above, joined by commas; a friend added there has to be added
    // here to be among those who ask.
    Visitor::Show<PopupHeartRequest>({{PopupHeartRequest::FRIEND_USER_IDS, std::string("901,902,903")}});
}

// What rounds have brought that nobody has claimed in time, and a month's hearts of the team.
Routine Co_DeliverLetters() {
    // Each row holds title, text and goods. The goods are groups of three numbers, with colons
    // within a group and commas between groups, so the first row has two groups and the third has
    // one.
    constexpr const char* LETTERS[][3] = {{"POPUP_TACO_RACE_TITLE", "ROUND_LETTER_PLACE", "1:0:400,3:3004:1"},
                                          {"POPUP_PUNCH_TITLE", "ROUND_LETTER_BETTER_PLACE", "1:0:100,3:3011:1"},
                                          {"POPUP_TEAM_BURRITO_TITLE_TEXT", "TEAM_BURRITO_LETTER", "1:0:200"},
                                          {"POPUP_TARO_TITLE", "TARO_LETTER", "1:0:250"},
                                          {"POPUP_QUILLON_TITLE", "QUILLON_LETTER", "1:0:50"},
                                          {"LAZER_ROYALE_TITLE", "LAZER_ROYALE_OWN_GOAL_LETTER", "1:0:50"}};
    // The box is already opening when this starts. After the pause the letters replace whatever
    // the inbox holds by then.
    co_await Seconds(1.5);
    auto& inbox = ServerModel::Instance().message_set;
    inbox.Clear();
    for (const auto& [title, text, goods] : LETTERS) {
        const auto letter = std::make_shared<ServerDatas::Message>();
        // The count before insertion plus one gives each message an id of its own: the six letters
        // get 1 to 6 and the hearts below go on from 7 to 126. This relies on the Clear above and
        // on each message being inserted before the next id is taken, since a repeated id would
        // fall on an existing entry.
        letter->id = letter->tm = Text::From(inbox.Count() + 1);
        letter->m_type = int(ServerDatas::EMessageType::EVENT_DEFAULT_REWARD);
        letter->title = title;
        letter->msg_text = text;
        letter->item_ids = goods;
        letter->data = "2";
        inbox.Set(letter->id, letter);
    }
    for (int hearts = 0; hearts < 120; ++hearts) {
        const auto heart = std::make_shared<ServerDatas::Message>();
        heart->id = heart->tm = Text::From(inbox.Count() + 1);
        heart->m_type = int(ServerDatas::EMessageType::TEAM_HELP);
        heart->team_id = 1;
        heart->team_name = "Crumb Club";
        inbox.Set(heart->id, heart);
    }
    // Sent once, after all 126 messages are in, so that whoever listens refreshes from the full
    // inbox and not from a part of it.
    ObserverManager::it().Dispatch(EObserverEventKey::REFRESH_RECEIVE_HEART_BOX, {});
}

void ShowLetters() {
    Visitor::Show<PopupHeartBox>();
    // A plain function has no object to run a coroutine on, so the popup manager runs it.
    // ShowLetters returns without waiting for the letters.
    PopupManager::Instance().StartRoutine(Co_DeliverLetters());
}

const bool hasFriends = Exhibit::Add(ERoom::MAP, {
                                                     Exhibit::Popup<PopupHeartBox>().After(3),
                                                     Exhibit::Popup<PopupHeartBox>("letters", ShowLetters).After(3),
                                                     Exhibit::Popup<PopupHeartFull>(),
                                                     Exhibit::Popup<PopupSocialLogin>(),
                                                     Exhibit::Popup<PopupHeartRequest>(ShowRequests),
                                                     Exhibit::Popup<PopupRegisterCoupon>(),
                                                 });

}  // namespace
