/*
 * Registers the map exhibits of the royale race: its main popup, intro, details, banner and the
 * friend badge. Begin writes a made-up season into the model, and the functions after it change
 * single values before they show their popup. Their changes have to follow Begin, which resets the
 * records and forgets what the player has seen.
 */
#include "Setting.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Friend.h"
#include "data/model/records/friends/FriendRanking.h"
#include "data/model/records/races/RoyaleInfo.h"
#include "data/statics/Statics.h"
#include "events/ShownRace.h"
#include "events/royale/DiradAdizuz.h"
#include "events/royale/PopupDiradAdizuz.h"
#include "events/royale/PopupDiradAdizuzDetail.h"
#include "events/royale/PopupDiradAdizuzIntro.h"
#include "events/royale/SeenRoyale.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"
#include "social/hearts/PopupHeartRequest.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "world/talk/PopupTalkBox.h"

namespace {

using EventHelper::DiradAdizuz;

using ShownRace::ROUND;

// A show that began yesterday and ends after so many hours. The player has their place in a team, or none with 0.
void Begin(int rank, int teamRank, int hoursLeft) {
    // The extra 0.3 hours keep the full hour on the clock while the exhibit waits: 53 becomes
    // 53.3. A negative number gives a show that is over, so -3 means it ended 2.7 hours ago.
    Schedule::Open(DiradAdizuz::EVENT_ID, ROUND, TimeSpan::FromHours(hoursLeft + 0.3));
    ServerModel& model = ServerModel::Instance();
    UseSetting("royale_min_stage", "1");  // the gallery's player is a beginner

    model.royale_private_info = std::make_shared<ServerDatas::RoyalePrivateInfo>();
    model.royale_private_info->is_complete = rank > 0 ? "1" : "0";
    model.royale_private_info->cnt = "640";
    // Clears what an earlier exhibit left, which also is the whole state of a player without a
    // place.
    model.royale_race_info = nullptr;
    model.royale_race_info_set.Clear();
    model.royale_section_info_set.Clear();
    if (rank > 0) {
        model.royale_race_info =
            ShownRace::FillGroup(model.royale_race_info_set, rank, &ServerDatas::RoyaleRaceInfo::cnt, {8597, 483});
        model.royale_race_info->group_id = "1";
    }
    // The check of rank belongs to the loop's condition, so without a place no teams are made.
    for (int team = 1; team <= 4 && rank > 0; ++team) {
        const auto section = std::make_shared<ServerDatas::RoyaleSectionInfo>();
        // Team 1 is the player's and gets teamRank; the others fill the remaining places in order.
        // With teamRank 3, teams 1 to 4 take places 3, 1, 2 and 4. First place then has 52,480 -
        // 6,871 = 45,609 points.
        const int place = team == 1 ? teamRank : team - (team <= teamRank ? 1 : 0);
        section->group_id = std::to_string(team);
        section->user_id = std::to_string(team * 5);
        section->total_cnt = std::to_string(52'480 - place * 6871);
        model.royale_section_info_set.Set(section->group_id, section);
    }
    // Needs the records above, so it comes after them.
    DiradAdizuz::It().FindRank();
    // Otherwise the popup could start from the places seen in an earlier exhibit.
    SeenRoyale::Forget(ROUND);
}

void ShowTeams(int rank, int teamRank, int hoursLeft) {
    Begin(rank, teamRank, hoursLeft);
    Visitor::Show<PopupDiradAdizuz>();
}

// The model holds the new places and SeenRoyale the old ones, and the popup moves from one to the
// other. "last" keeps the player at 2 while the team falls from 3 to 4.
void Climb(int from, int to, int teamFrom, int teamTo) {
    Begin(to, teamTo, 5);
    SeenRoyale seen = SeenRoyale::Of(ROUND);
    seen.rank = from;
    seen.score = 240;
    seen.teamRank = teamFrom;
    seen.Remember(ROUND);
    Visitor::Show<PopupDiradAdizuz>();
}

void ShowGoal(const char* points) {
    Begin(0, 0, 30);
    // Replaces the 640 that Begin has set; the player has no place yet in this exhibit.
    ServerModel::Instance().royale_private_info->cnt = points;
    UserFlagExtension::Set(ServerModel::Instance().user_flag_set, UserFlagExtension::ROYALE_INTRO, "7");
    Visitor::Show<PopupDiradAdizuzIntro>();
}

// Differs from ShowGoal in the intro flag and keeps Begin's 640 points. It is registered under
// PopupTalkBox, the popup its picture is about.
void ShowWelcome() {
    Begin(0, 0, 30);
    UserFlagExtension::Set(ServerModel::Instance().user_flag_set, UserFlagExtension::ROYALE_INTRO, "");
    Visitor::Show<PopupDiradAdizuzIntro>();
}

void ShowBanner() {
    Begin(3, 1, 53);
    Visitor::HangBanners({ServerStatics::EWorldBannerId::BANNER_ID_LAZER_ROYALE});
}

// Two friends, of whom one has led their team.
void ShowBadge() {
    ServerModel& model = ServerModel::Instance();
    for (const char* id : {"101", "102"}) {
        const auto known = std::make_shared<ServerDatas::Friend>();
        known->user_id = known->platform_id = id;
        model.friend_set.Set(id, known);
    }
    // Comes after both friends are in the set, so that what it derives includes them.
    model.UpdateFriendSet();
    model.royaleSeason = ROUND;
    model.royale_friend_ranking_list = {std::make_shared<ServerDatas::RoyaleFriendRanking>()};
    // Only friend 102 has a ranking, so the list shows one friend with the badge beside one
    // without.
    model.royale_friend_ranking_list.front()->user_id = "102";
    model.royale_friend_ranking_list.front()->rank = 1;
    Visitor::Show<PopupHeartRequest>({{PopupHeartRequest::FRIEND_USER_IDS, std::string("101,102")}});
}

const bool hasRoyale =
    Exhibit::Add(ERoom::MAP, {
                                 Exhibit::Popup<PopupDiradAdizuz>("", [] { ShowTeams(3, 2, 53); }).After(7),
                                 Exhibit::Popup<PopupDiradAdizuz>("reward", [] { ShowTeams(1, 1, -3); }).After(7),
                                 Exhibit::Popup<PopupDiradAdizuz>("climb", [] { Climb(7, 3, 3, 2); }).After(2.6),
                                 Exhibit::Popup<PopupDiradAdizuz>("last", [] { Climb(2, 2, 3, 4); }).After(5),
                                 Exhibit::Popup<PopupDiradAdizuzIntro>("", [] { ShowGoal("640"); }).After(4),
                                 Exhibit::Popup<PopupDiradAdizuzIntro>("reward", [] { ShowGoal("1200"); }).After(4),
                                 Exhibit::Popup<PopupTalkBox>("royale", ShowWelcome).After(4),
                                 Exhibit::Popup<PopupDiradAdizuzDetail>(),
                                 Exhibit::Popup<PopupHeartRequest>("badge", ShowBadge),
                                 Exhibit::View("WorldMap_royale", ShowBanner),
                             });

}  // namespace
