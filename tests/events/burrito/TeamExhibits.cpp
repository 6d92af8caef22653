#include "data/model/ServerModel.h"
#include "data/model/records/team/Burrito.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/burrito/Burrito.h"
#include "events/burrito/PopupTeamBurrito.h"
#include "events/burrito/PopupTeamBurritoInfo.h"
#include "events/burrito/PopupTeamBurritoIntro.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"

namespace {

using EventHelper::Burrito;

// A team of eight, one of whom has left.
void ShowRace(int total) {
    Schedule::Open(Burrito::EVENT_ID);
    ServerModel& player = ServerModel::Instance();
    player.Apply("burrito_team_info", Json::Object().Set("team_id", 1).Set("name", "TideTable").Set("total", total));
    player.Apply("my_team_info", Json::Parse(R"({"id": 1, "name": "TideTable", "emblem": "8"})"));
    Json members = Json::Array();
    int points = 90;
    for (const char* name : {"Nell", "Pibbo", "Cobb", "Orla", "Bramble", "Rusk", "Figgis", "Otis"}) {
        Json member = Json::Object().Set("user_id", name).Set("nickname", name).Set("img_id", 0).Set("point", points);
        member.Set("leader", points == 90 ? 1 : 0).Set("left", points == 40);
        members.Add(member);
        points -= 10;
    }
    player.Apply("burrito_user_info_list", members);
    Visitor::Show<PopupTeamBurrito>({{PopupTeamBurrito::PARAM_KEY::LAST_POINT, total - 30}});
}

void Invite() {
    Visitor::Show<PopupTeamBurritoIntro>({{PopupTeamBurritoIntro::EVENT, *Schedule::Open(Burrito::EVENT_ID)}});
}

const bool hasRace =
    Exhibit::Add(ERoom::MAP, {
                                 Exhibit::Popup<PopupTeamBurritoIntro>(Invite),
                                 Exhibit::Popup<PopupTeamBurritoInfo>(),
                                 Exhibit::Popup<PopupTeamBurrito>([] { ShowRace(180); }).After(3.2),
                                 Exhibit::Popup<PopupTeamBurrito>("done", [] { ShowRace(330); }).After(5),
                             });

}  // namespace
