/*
 * Registers the pictures of the high level season: its popup in several states, the rewards, the
 * rules, the start of a stage and the button on the map. NightShift puts a season, a ranking and a
 * winning streak into shared singletons, and the functions that need a season call it before they
 * open anything. Popup parameters carry what came before, such as an earlier rank, for the
 * pictures that show a change.
 */
#include "data/model/ServerModel.h"
#include "data/model/records/Ranking.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/WebImageUrl.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/high_level/HighLevel.h"
#include "events/high_level/PopupHighLevel.h"
#include "events/high_level/PopupHighLevelGetReward.h"
#include "events/high_level/PopupHighLevelInfo.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"
#include "stage/InGameStarter.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/InGameDataManager.h"
#include "world/WorldMapManager.h"
#include "world/hud/WorldMapUI.h"

namespace {

using enum PopupHighLevel::E_PARAM;

// The player has their place in a season that began yesterday and ends after so many hours. The rank 0 is none.
void NightShift(int rank, int level, int hoursLeft) {
    ServerModel& model = ServerModel::Instance();
    Statics::Instance().permanent_event.Clear();
    Schedule::Open(EventHelper::HighLevel::EVENT_ID, 7, TimeSpan::FromHours(hoursLeft + 0.3));

    model.highLevelSeason = 7;
    // Clears what an earlier picture left. With rank 0 nothing is filled in below, and the player
    // stays without a ranking.
    model.ranking = nullptr;
    model.ranking_list.clear();
    model.season_rank_set.Clear();
    // Builds 24 places with falling scores: 920 - 31 = 889 for the first, 672 for the 8th, 176 for
    // the last. Rank 0 ends the loop at once. A rank above 24 would match no place and leave the
    // player without a ranking.
    for (int place = 1; rank > 0 && place <= 24; ++place) {
        const auto ranker = std::make_shared<ServerDatas::Ranking>();
        ranker->SetRank(place == rank ? model.user_id() : std::to_string(place), "", std::to_string(place),
                        std::to_string(920 - place * 31));
        ranker->season = "7";
        ranker->stage = std::to_string(level);
        ranker->final_reward = "0";
        model.ranking_list.push_back(ranker);
        // The player's ranking is the same object as their entry in the list, so the two can't
        // differ.
        if (place == rank) model.ranking = ranker;
    }
    // The high level mode is on only while the streak is raised to 3, and off again before any
    // popup opens. The loop adds just what is missing and relies on each call raising the count.
    InGameStarter::SetHighLevel(true);
    while (InGameDataManager::it().GetWinningStreakCount() < 3) InGameDataManager::it().SetRankingEventLocalData(true);
    InGameStarter::SetHighLevel(false);
}

void ShowNightShift(int rank, int level, int hoursLeft, Parameters param = nullptr) {
    NightShift(rank, level, hoursLeft);
    Visitor::Show<PopupHighLevel>(std::move(param));
}

void ShowRecords() {
    ShowNightShift(8, 5, 60);
    // Comes after NightShift, which empties this set, and before the tab is pressed, so that the
    // tab finds the records. The six seasons precede the current 7th.
    for (int season = 1; season <= 6; ++season) {
        const auto record = std::make_shared<ServerDatas::SeasonRank>();
        record->season = std::to_string(season);
        // Gives varied ranks for seasons 1 to 6: 0, 3, 6, 9, 2, 5.
        record->rank = std::to_string((season - 1) * 3 % 10);
        ServerModel::Instance().season_rank_set.Set(record->season, record);
    }
    Visitor::Wait(4);
    Visitor::Press("BTN_tab_prevRank");
}

void ShowRules() {
    // The address of the rules' picture comes from the downloaded table, which needs at least one
    // row of this group.
    const auto row = RowFilter::First(Statics::Instance().web_image_url,
                                      [](const auto& image) { return image.group == "high_level_reward"; });
    Visitor::Show<PopupHighLevelInfo>({{PopupHighLevelInfo::IMG_URL, row->url()}});
}

void GoToBattle() {
    NightShift(8, 5, 60);
    // The stage is loaded before the popup that starts it is shown.
    InGameStarter::Load("STAGE_9", 1);
    Visitor::Show<PopupInGameStart>({{PopupInGameStart::EParam::IS_HIGH_STAGE, true}});
}

void ShowButton() {
    NightShift(8, 5, 60);
    WorldMapManager::Instance()->worldMapUI()->CheckHighLevelStage(true,
                                                                   Statics::Instance().permanent_event.Get(13).get());
}

// The season ended 2.7 hours ago with the player 2nd. The parameter chosen by the caller is the
// only one set, and it decides which reward is shown.
void Celebrate(PopupHighLevelGetReward::EPARAM what) {
    NightShift(2, 9, -3);
    Visitor::Show<PopupHighLevelGetReward>({{what, true}});
}

// Registration happens in the initializer at program start; the stored functions run later.
const bool hasHighLevel = Exhibit::Add(
    ERoom::MAP,
    {
        Exhibit::Popup<PopupHighLevel>("", [] { ShowNightShift(8, 5, 60); }).After(4),
        Exhibit::Popup<PopupHighLevel>("new", [] { ShowNightShift(0, 1, 200); }).After(4),
        Exhibit::Popup<PopupHighLevel>("punch",
                                       [] {
                                           ShowNightShift(8, 5, 60, {{prev_clear_stage, 4}});
                                       })
            .After(1.05),
        Exhibit::Popup<PopupHighLevel>(
            "climb",
            [] {
                // The current rank repeats the 6 given to NightShift and has to match it. The 6th
                // place has 920 - 186 = 734 points, against 240 before.
                ShowNightShift(6, 5, 60, {{prev_rank, 17}, {prev_point, 240}, {cur_rank, 6}});
            })
            .After(3.4),
        Exhibit::Popup<PopupHighLevel>("records", ShowRecords).After(2),
        Exhibit::Popup<PopupHighLevel>("reward", [] { ShowNightShift(2, 9, -3); }).After(4),
        Exhibit::Popup<PopupHighLevelGetReward>("profile", [] { Celebrate(PopupHighLevelGetReward::EPARAM::profile); })
            .After(3),
        Exhibit::Popup<PopupHighLevelGetReward>("final", [] { Celebrate(PopupHighLevelGetReward::EPARAM::final); })
            .After(3),
        Exhibit::Popup<PopupHighLevelInfo>("", ShowRules).After(2),
        Exhibit::Popup<PopupInGameStart>("battle", GoToBattle).After(2.5),
        Exhibit::View("WorldMap_high_level", ShowButton),
    });

}  // namespace
