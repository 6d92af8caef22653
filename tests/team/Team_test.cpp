/*
 * Checks the rules of the teams on the data alone, mostly without a popup. A test sets the clock
 * with At, fills tables with Table and the player's state with State, then asks TeamSystemHelper
 * or the records themselves. State adds to what is there, so later calls in a test build on the
 * earlier ones. Many cases hold odd values, such as text for a number, because the answers to
 * those are part of the rules.
 */
#include <set>

#include "assets/Installed.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "data/Tables.h"
#include "data/model/records/team/TeamHelpInfo.h"
#include "data/model/records/team/TeamInfo.h"
#include "data/model/records/team/TeamRankInfo.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "data/statics/team/TeamChatMacro.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "locale/ProjectExtensions.h"
#include "team/TeamSystemHelper.h"

namespace {

using Teams = Tables;

TEST_F(Teams, ASettingHasItsUsualValueUntilTheServerGivesAnother) {
    EXPECT_EQ(TeamSystemHelper::TeamBurritoEventGoalPoint(), 5000);
    EXPECT_EQ(TeamSystemHelper::TeamBurritoPoint(false), 10);
    EXPECT_EQ(TeamSystemHelper::TeamBurritoPoint(true), 15);

    // A value that is there but unreadable does not bring back the usual one: "many" gives 0, not
    // 5000. The text "null" stays a text. A single 7 where two points belong fills the first, and
    // the second becomes 0, not 15.
    Table("team", R"([{"key": "team_burrito_goal_point", "value": "many"}, {"key": "blog_url", "value": "null"},
        {"key": "auto_refresh_period_rate", "value": 1.5}, {"key": "team_burrito_point_info", "value": 7}])");
    EXPECT_EQ(TeamSystemHelper::TeamBurritoEventGoalPoint(), 0);
    EXPECT_EQ(TeamSystemHelper::BlogUrl(), "null");
    EXPECT_EQ(TeamSystemHelper::RefreshTimeRate(), 1.5f);
    EXPECT_EQ(TeamSystemHelper::TeamBurritoPoint(false), 7);
    EXPECT_EQ(TeamSystemHelper::TeamBurritoPoint(true), 0);
}

TEST_F(Teams, TheNoticesOfAnEventShowOnlyWhileItRuns) {
    // This day is a Wednesday, which the week_days of "3" below includes.
    At("2020-01-15 12:00");
    EXPECT_TRUE(TeamSystemHelper::Notices().empty());
    Table("permanent_event", R"([{"id": 1, "event_id": 736, "start_date": "2020-01-01", "end_date": "2021-01-01",
        "week_days": "3", "checker": "true"}])");
    const char* const notices = R"({"notice": [{"event_id": 0, "content": "A,B"}, {"event_id": 30, "content": "C"},
        {"event_id": 736, "content": "D"}]})";
    // The notices are themselves JSON inside a text value, so the row is built with Json, which
    // escapes their quotation marks.
    Table("team", Json::Array().Add(Json::Object().Set("key", "chat_notice").Set("value", notices)).Write());
    // Event 0 needs no running event, 736 is running by the table above, and 30 is not in it, so C
    // is left out. The comma makes two notices of "A,B".
    EXPECT_EQ(TeamSystemHelper::Notices(), (std::vector<std::string>{"A", "B", "D"}));
}

TEST_F(Teams, TheMenuOfMessagesFollowsTheTable) {
    using ServerStatics::TeamChatMacro;
    Table("team_chat_macro", R"([{"id": 9, "page": 2, "group": "hi"}, {"id": 5, "page": 1, "group": "thanks"},
        {"id": 3, "page": 1, "group": "hi"}, {"id": 4, "page": 1, "group": "thanks"}, {"id": 2, "page": 1, "group": "hi"}])");
    // Pages come in the order of their first row, not sorted by number: the row with id 9 puts
    // page 2 first.
    EXPECT_EQ(TeamChatMacro::GetPages(), (std::vector{2, 1}));
    const auto buttons = TeamChatMacro::GetGroups(1);
    ASSERT_EQ(buttons.size(), 2u);
    // Each group of the page has one button, which stands for the group's first row: 5 for
    // "thanks", then 3 for "hi".
    EXPECT_EQ(buttons[0]->id, 5);
    std::set<int> sent;
    // The pick is random. With even odds, 60 draws miss one of the two messages with a chance of 2
    // to the power of -59. Id 9 is in "hi" as well, but on page 2, so it must not turn up.
    for (int i = 0; i < 60; ++i) sent.insert(buttons[1]->PickFromGroup()->id);
    EXPECT_EQ(sent, (std::set{2, 3}));
}

TEST_F(Teams, WhoWaitsForApprovalHasNoTeamYet) {
    // Status 100 is a request that has not been approved: the team's id 12 is known, yet TeamID
    // gives 0 and the notices light no icon.
    State(R"({"my_team_info": {"id": 12}, "my_team_user_info": {"status": 100},
        "team_notice": {"team_notice_join": 1, "team_notice_heart": "true"}})");
    EXPECT_EQ(TeamSystemHelper::TeamID(), 0);
    EXPECT_FALSE(TeamSystemHelper::CheckNewIcon("all"));

    // Only the user's record changes to status 1; the team and the notices are still those of the
    // first State. The grade "01" is read as the leader's, and the unreadable r2_point adds
    // nothing to the level of 70.
    State(R"({"my_team_user_info": {"status": 1, "grade": "01"}, "team_rank_info": {"level": 70, "r2_point": "x"}})");
    EXPECT_EQ(TeamSystemHelper::TeamID(), 12);
    EXPECT_FALSE(TeamSystemHelper::IsValidMember()) << "before the list of members has come";
    State(R"({"my_team_user_info_list": [{"user_id": 7, "status": 1}]})");
    EXPECT_TRUE(model.my_team_user_info->IsLeader());
    EXPECT_EQ(model.team_rank_info->TotalScore(), 70);
    EXPECT_TRUE(TeamSystemHelper::CheckNewIcon("all"));
    EXPECT_TRUE(TeamSystemHelper::CheckNewIcon("member"));
    EXPECT_FALSE(TeamSystemHelper::CheckNewIcon("home"));

    // A 0 in place of an object empties the record. The team's own record is not touched, so
    // TeamID depends on the membership and not just on the team.
    State(R"({"my_team_user_info": 0, "team_notice": 0})");
    EXPECT_EQ(TeamSystemHelper::TeamID(), 0);
    EXPECT_EQ(TeamSystemHelper::UserID(), 0);
    EXPECT_FALSE(TeamSystemHelper::CheckNewIcon("member"));
}

TEST_F(Teams, WhoHasLeftWaitsBeforeJoiningAgain) {
    // The usual wait is 24 hours. Whoever left at 12:01 the day before has one minute to go. At
    // exactly 24 hours nothing remains, but joining is still refused; a second later it is
    // allowed, and the remaining time stops at zero. A date that can't be read means no wait.
    At("2020-01-15 12:00");
    struct Case {
        const char* updated;
        bool isJoinable;
        const char* left;
    };
    ServerDatas::TeamUserInfo member;
    for (const Case& c : {Case{"2020-01-14 12:01:00", false, "00:01:00"},
                          {"2020-01-14 12:00:00", false, "00:00:00"},
                          {"2020-01-14 11:59:59", true, "00:00:00"},
                          {"null", true, "00:00:00"},
                          {"soon", true, "00:00:00"}}) {
        member.updated = c.updated;
        EXPECT_EQ(member.IsJoinable(), c.isJoinable) << c.updated;
        EXPECT_EQ(member.remainTime(), c.left) << c.updated;
    }
    Table("team", R"([{"key": "kick_cool_time", "value": 31}])");
    member.updated = "2020-01-15 11:00:00";
    // 31 hours from 11:00 leave 30 at 12:00. The hours run past 24 and are not turned into days.
    EXPECT_EQ(member.remainTime(), "30:00:00");
}

TEST_F(Teams, AskingAndChattingWaitByTheServersClock) {
    At("2020-01-15 12:00");
    // Whoever has never asked gets a time below zero, which means no wait.
    EXPECT_LT(TeamSystemHelper::GetHelpRemainedTime(), TimeSpan());
    // The two times have different units: the last request is in milliseconds, the chat's limit in
    // seconds. They stand for 11:00 and 12:01, so 7 of 8 hours and one minute remain.
    State(R"({"team_last_ask_tm": 1579086000000, "my_team_user_info": {"chat_restrict": 1579089660}})");
    EXPECT_EQ(TeamSystemHelper::GetHelpRemainedTime(), TimeSpan::FromHours(7));
    EXPECT_EQ(TeamSystemHelper::GetChatRemainedTime(*model.my_team_user_info), TimeSpan::FromMinutes(1));
}

TEST_F(Teams, ARequestKnowsWhoHasHelped) {
    State(R"({"team_help_info_set": {"8": {"slot2": "57:1600", "slot3": "9", "slot5": "none"}}})");
    const auto request = model.team_help_info_set.Get("8");
    // Slots are numbered from 1, so slot2 is at index 1. A missing slot and the text "none" both
    // count as free.
    EXPECT_EQ(request->Slots(), (std::array{false, true, true, false, false}));
    EXPECT_FALSE(TeamSystemHelper::IsFull(*request));
    // The helper's id is the part before the colon and is compared as a whole: neither 5 nor 570
    // may match 57.
    for (const int me : {57, 9, 5, 570}) {
        model.my_team_user_info->user_id = me;
        EXPECT_EQ(request->HasMyHelp(), me == 57 || me == 9) << me;
    }
    model.my_team_user_info = nullptr;
    EXPECT_FALSE(request->HasMyHelp());
}

TEST_F(Teams, MembersAreShownWithThePicturesOfTheBundle) {
    UseTexts("en");
    const std::string bundle = InstallBundle("team");
    const auto sprite = [&](const char* name) {
        const auto found = WorldMapAssetBundleManager::GetObject<Sprite>(bundle, name);
        // Without this check a picture missing from the bundle could pass the comparisons below,
        // as two empty references are equal.
        EXPECT_TRUE(found) << name;
        return found;
    };
    const auto picture = GameObject::Create("Picture")->AddComponent<Image>();
    const auto name = GameObject::Create("Name")->AddComponent<Label>();
    ServerDatas::TeamUserInfo member;
    // The record keeps the nickname encrypted, and SetProfile decrypts it for the label. Picture
    // and label may each be left out, as the calls below do.
    member.nickname = ProjectExtensions::Encrypt("Pibbo");
    member.SetProfile(member, {}, {});
    member.SetProfile(member, picture, name);
    EXPECT_EQ(name->GetText(), "Pibbo");
    EXPECT_EQ(picture->sprite, sprite("img_default_profile"));
    member.img_id = "1";
    member.SetProfile(member, picture, {});
    EXPECT_EQ(picture->sprite, sprite("img_default_profile2"));

    EXPECT_EQ(member.GetLevelIcon(), sprite("icon_level"));
    // A single r2_point is enough to change the icon.
    member.r2_point = 1;
    EXPECT_EQ(member.GetLevelIcon(), sprite("icon_zaruzuzid"));

    // Only the number 1 makes a team public here; a JSON true is read as private.
    State(R"({"team_info_list": [{"is_open": 1}, {"is_open": true}]})");
    EXPECT_EQ(model.team_info_list[0]->PublicToString(), "Public");
    EXPECT_EQ(model.team_info_list[1]->PublicToString(), "Private");
}

}  // namespace
