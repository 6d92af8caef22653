#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/Text.h"
#include "events/ShownRace.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/tube/PopupEveryoneTube.h"
#include "events/tube/PopupEveryoneTubeCash.h"
#include "events/tube/PopupEveryoneTubeDetail.h"
#include "gallery/Exhibit.h"
#include "locale/ProjectExtensions.h"

namespace {

using ShownRace::ROUND;

// The player has so many likes and their place in a group of this tier. The last run began so many minutes ago.
void Season(int tier, int rank, int minutesAgo = 100) {
    ServerModel& model = ServerModel::Instance();
    const auto mine = ShownRace::FillGroup(model.tube_info_set, rank, &ServerDatas::TubeInfo::cnt, {1417, 63});
    mine->tier = Text::From(tier);
    model.tube_info = std::make_shared<ServerDatas::TubeInfo>(*mine);
    model.tube_user_info = std::make_shared<ServerDatas::TubeUserInfo>();
    model.tube_user_info->is_tutorial_complete = true;
    const auto started = (model.serverTime().AddMinutes(-minutesAgo) - DateTime(1970, 1, 1)).TotalSeconds();
    model.tube_user_info->game_started = std::to_string(std::int64_t(started));
    PopupEveryoneTube::SEEN.Forget();
}

void ShowPopup(int hoursLeft) {
    ServerStatics::PermanentEvent season;
    season.subevent_id = ROUND;
    season.timer_type = 1;
    season.end_date = season.serverTimeLocalOrGmt().AddHours(hoursLeft).AddMinutes(20);
    Visitor::Show<PopupEveryoneTube>({{"event", season}});
}

Exhibit::Step InSeason(int tier, int rank, int hoursLeft, int minutesAgo = 100) {
    return [=] {
        Season(tier, rank, minutesAgo);
        ShowPopup(hoursLeft);
    };
}

void Climb() {
    Season(3, 4);
    PopupEveryoneTube::SEEN.Replace({15, 400});
    ShowPopup(53);
}

void FirstVisit() {
    Season(5, 16);
    ServerModel::Instance().tube_info->cnt = "0";
    ShowPopup(53);
}

void ChangeOfTier(const char* way, const char* next) {
    using enum PopupAngelReward::EParam;
    using ProjectExtensions::Locale;
    const std::string title = Locale(Text::Format("TUBE_FIANL_REWARD_TITLE_{0}", way));
    const std::string tier = Locale(Text::Format("POPUP_EVERYONETUBE_TITILE_TIER_{0}", next));
    PopupAngelReward::Show(
        {}, false,
        {{{S_SUB_TITLE, Text::Replace(title, "[tier]", tier)},
          {S_SUB_TITLE_CONTENT, Text::Format("TUBE_FIANL_REWARD_CONTENT_{0}", way)},
          {E_TUBE_REWARD, Text::Format("tube_common,dt_3,dt_{0},tube_{1}", next, Text::ToLower(way))},
          {S_SKELETON_NAME, std::string("TUBE")}}});
}

const bool hasTubeSeason = Exhibit::Add(
    ERoom::MAP, {
                    Exhibit::Popup<PopupEveryoneTube>("", InSeason(5, 7, 53)).After(2),
                    Exhibit::Popup<PopupEveryoneTube>("pause", InSeason(4, 14, 5, 20)).After(2),
                    Exhibit::Popup<PopupEveryoneTube>("highest", InSeason(1, 1, 53)).After(2),
                    Exhibit::Popup<PopupEveryoneTube>("second", InSeason(2, 12, 53)).After(2),
                    Exhibit::Popup<PopupEveryoneTube>("climb", Climb).After(2.4),
                    Exhibit::Popup<PopupEveryoneTube>("first", FirstVisit).After(2),
                    Exhibit::Popup<PopupEveryoneTube>("result", InSeason(3, 2, -3)).After(2),
                    Exhibit::Popup<PopupEveryoneTube>("over", InSeason(3, 12, -3)).After(2),
                    Exhibit::Popup<PopupEveryoneTubeCash>("",
                                                          [] {
                                                              Season(5, 7, 20);
                                                              Visitor::Show<PopupEveryoneTubeCash>();
                                                          }),
                    Exhibit::Popup<PopupEveryoneTubeDetail>("",
                                                            [] {
                                                                Season(3, 7);
                                                                Visitor::Show<PopupEveryoneTubeDetail>();
                                                            })
                        .After(2),
                    Exhibit::Popup<PopupEveryoneTubeDetail>("bubble",
                                                            [] {
                                                                Season(3, 7);
                                                                Visitor::Show<PopupEveryoneTubeDetail>();
                                                                Visitor::Wait(2);  // the sign has dropped
                                                                Visitor::Press("BTN_t4");
                                                            }),
                    Exhibit::Popup<PopupAngelReward>("tube_up", [] { ChangeOfTier("UP", "2"); }).After(2),
                    Exhibit::Popup<PopupAngelReward>("tube_down", [] { ChangeOfTier("DOWN", "4"); }).After(2),
                });

}  // namespace
