#include "data/model/ServerModel.h"
#include "data/model/records/Friend.h"
#include "data/model/records/friends/FriendRanking.h"
#include "gallery/Exhibit.h"
#include "social/PopupHeartBox.h"
#include "social/PopupRegisterCoupon.h"
#include "social/hearts/PopupHeartFull.h"
#include "social/hearts/PopupHeartRequest.h"
#include "social/hearts/PopupSocialLogin.h"

namespace {

// Three friends who ask for a heart; two of them have a place in the ranking.
void ShowRequests() {
    ServerModel& model = ServerModel::Instance();
    model.highLevelSeason = 1;
    for (const auto& [id, rank] : {std::pair("901", 1), {"902", 3}, {"903", 0}}) {
        const auto known = std::make_shared<ServerDatas::Friend>();
        known->user_id = known->platform_id = id;
        model.friend_set_by_user_id.Set(id, known);
        const auto place = std::make_shared<ServerDatas::FriendRanking>();
        place->user_id = id;
        place->rank = rank;
        model.friend_ranking_list.push_back(place);
    }
    Visitor::Show<PopupHeartRequest>({{PopupHeartRequest::FRIEND_USER_IDS, std::string("901,902,903")}});
}

const bool hasFriends = Exhibit::Add(ERoom::MAP, {
                                                     Exhibit::Popup<PopupHeartBox>().After(3),
                                                     Exhibit::Popup<PopupHeartFull>(),
                                                     Exhibit::Popup<PopupSocialLogin>(),
                                                     Exhibit::Popup<PopupHeartRequest>(ShowRequests),
                                                     Exhibit::Popup<PopupRegisterCoupon>(),
                                                 });

}  // namespace
