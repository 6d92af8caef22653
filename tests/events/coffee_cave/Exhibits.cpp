/*
 * Registers the pictures of the coffee event, each a name with a function that prepares the game
 * and opens what is to be seen. The functions that need a race call Race first, which writes the
 * schedule, the player's record, two user flags and the rank last seen into shared singletons. A
 * function that wants one of these values different has to change it after Race and before the
 * popup opens, or Race overwrites it. The films need no race and just start a routine.
 */
#include "data/model/ServerModel.h"
#include "data/model/records/races/CoffeeInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "events/ShownRace.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "events/coffee_cave/PopupCoffeeCave.h"
#include "events/coffee_cave/PopupCoffeeCaveDetail.h"
#include "events/coffee_cave/PopupCoffeeCaveMiniGame.h"
#include "events/coffee_cave/PopupCoffeeCaveNoReward.h"
#include "events/coffee_cave/PopupCoffeeCaveReward.h"
#include "events/coffee_cave/PopupCoffeeCaveStart.h"
#include "events/coffee_cave/PopupCoffeeCaveUseCash.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"
#include "server/Server.h"
#include "world/talk/PopupTalkBox.h"

namespace {

using EventHelper::CoffeeCave;
using EType = ServerStatics::CoffeeCave::EType;

using ShownRace::ROUND;

// The player had today's beans.
void Race(int rank, double hoursLeft, int cups = 7) {
    // The schedule is shared, so a hot time opened by an earlier picture would otherwise still be
    // running in this one.
    Schedule::Close(PermanentEventExtension::COFFEE_EVENT_HOTTIME);
    // The extra 0.3 hours are 18 minutes: 53 becomes 53 h 18 min, and the whole hours stay at 53
    // while the picture is made. A negative value gives a race that is over: -3 ends it 2.7 hours
    // ago.
    Schedule::Open(CoffeeCave::EVENT_ID, ROUND, TimeSpan::FromHours(hoursLeft + 0.3));
    ServerModel& model = ServerModel::Instance();
    // Fills the group's scores and returns the player's own entry. Its race and score are copied
    // below, so that the group and the player's record agree.
    const auto mine =
        ShownRace::FillGroup(model.group_coffee_info_set, rank, &ServerDatas::GroupCoffeeInfo::score, {322, 18});
    // The record keeps its numbers as text. The washing began 18 minutes ago by the server's
    // clock, and is stored in whole seconds, hence the division of the milliseconds by 1000.
    model.coffee_info = std::make_shared<ServerDatas::CoffeeInfo>();
    *model.coffee_info = {
        .race_id = mine->race_id,
        .user_id = model.user_id(),
        .score = mine->score,
        .bean = "14",
        .mug = std::to_string(cups),
        .wash_start = std::to_string(std::int64_t(model.serverTime().AddMinutes(-18).UnixMilliseconds() / 1000)),
        .tuto_clear = "2"};
    Server::Instance().userflag_update({}, "COFFEE_ATTEND_DATE", model.serverTime().ToText(), false);
    Server::Instance().userflag_update({}, "COFFEE_TUTO_MINIGAME", "1", false);
    // The rank last seen equals the present one, so there is no change of place to show. Climb
    // replaces this entry to get one.
    PopupCoffeeCave::SEEN.Replace(ROUND, {rank, 40});
}

void ShowCellar(int rank, double hoursLeft, int cups = 7) {
    Race(rank, hoursLeft, cups);
    Visitor::Show<PopupCoffeeCave>();
}

// The hot time is opened after Race, which closes it.
void ShowHotTime() {
    Race(2, 5);
    Schedule::Open(PermanentEventExtension::COFFEE_EVENT_HOTTIME, ROUND, TimeSpan::FromHours(4));
    Visitor::Show<PopupCoffeeCave>();
}

// A newcomer, to whom Quenby has said her line.
void ShowTutorial() {
    Race(14, 53);
    // Race marks the tutorial as done with "2", so the newcomer's "0" has to be written after it
    // and before the popup reads the record.
    ServerModel::Instance().coffee_info->tuto_clear = "0";
    Visitor::Show<PopupCoffeeCave>();
    Visitor::Leave(Visitor::AwaitPopup(typeid(PopupTalkBox)));
}

// The player is 4th but was last seen 13th, so the popup opens on a climb of nine places.
void Climb() {
    Race(4, 53);
    PopupCoffeeCave::SEEN.Replace(ROUND, {13, 40});
    Visitor::Show<PopupCoffeeCave>();
}

// For popups that open over an ordinary running race: 4th place, 53 hours left, seven cups. The
// race is set before the popup is shown, so the popup finds its data when it opens.
template <class Popup> void ShowAtRace(Parameters parameters = nullptr) {
    Race(4, 53);
    PopupManager::Instance().Show<Popup>(parameters);
}

// Prices are shown to a player without cups, so the record's mug is "0" here instead of the usual
// "7".
void ShowPrice(EType type) {
    using EParam = PopupCoffeeCaveUseCash::EParam;
    Race(4, 53, 0);
    PopupManager::Instance().Show<PopupCoffeeCaveUseCash>({{EParam::raceId, ROUND}, {EParam::type, type}});
}

// Clears the list first, so that coffees of an earlier picture don't mix in. After the loop
// model.coffee is the same object as the last entry of the list. Only a single id counts as one
// shot: {"32"} gives true, the eight ids of the "all" picture give false.
void ShowCoffees(const std::vector<std::string>& ids) {
    ServerModel& model = ServerModel::Instance();
    model.coffee_list.clear();
    for (const std::string& id : ids) {
        model.coffee = std::make_shared<ServerDatas::Coffee>();
        model.coffee->id = id;
        model.coffee_list.push_back(model.coffee);
    }
    ShowAtRace<PopupCoffeeCaveReward>({{PopupCoffeeCaveReward::EParam::one_shot, ids.size() == 1}});
}

void Pour() { ShowAtRace<PopupCoffeeCaveMiniGame>({{"tuto", false}, {"race_id", ROUND}, {"add_score", 2}}); }

// Quenby explains the jug, and where to turn it.
void ShowLesson(int linesSaid) {
    // Waits for each talk box and closes it, as many as asked. With 1 the second box is left
    // standing, which is the "milk" picture of a PopupTalkBox; with 2 both are gone and the
    // "lesson" picture shows the mini game itself.
    ShowAtRace<PopupCoffeeCaveMiniGame>({{"tuto", true}, {"race_id", ROUND}, {"add_score", 2}});
    for (int line = 0; line < linesSaid; ++line) Visitor::Leave(Visitor::AwaitPopup(typeid(PopupTalkBox)));
}

// The jug stays over the cup, and Quenby draws on the foam.
void FillTheCup() {
    using ServerStatics::Systems;
    // The setting is replaced before Pour, so that it is in place when the mini game opens. The
    // row carries its own key as well as being stored under it, and both have to match.
    Statics::Instance().systems.Set("coffee_cave_game_speed",
                                    std::make_shared<Systems>(Systems{"coffee_cave_game_speed", "0~1"}));
    Pour();
}

// The button belongs to the cellar popup, so the press waits until that has had time to open.
void ShowPrize() {
    ShowCellar(1, 53);
    Visitor::Wait(4);
    Visitor::Press("BTN_present");
}

void ShowFilm(const char* name, int height) {
    PopupManager::Instance().StartRoutine(
        PopupCoffeeCave::Co_ShowVideo(name, StreamingVideo::ESHOW_TYPE::scale, 800, height));
}

// The race comes before the banners, which are hung for the state it leaves: running with 53
// hours, over with -3.
void ShowBanner(double hoursLeft) {
    Race(2, hoursLeft);
    Visitor::HangBanners({ServerStatics::EWorldBannerId::BANNER_ID_COFFEECAVE});
}

// The constant exists for its initializer, which registers the pictures when the program starts.
// The functions are only stored then and run later, when a picture is wanted. One function can
// serve several pictures: Pour is used for "" with a delay of 4.2 and for "ready" without one.
const bool hasCoffeeCave = Exhibit::Add(
    ERoom::MAP,
    {
        Exhibit::Popup<PopupCoffeeCave>("", [] { ShowCellar(4, 53); }).After(3),
        Exhibit::Popup<PopupCoffeeCave>("washing", [] { ShowCellar(9, 53, 0); }).After(3),
        Exhibit::Popup<PopupCoffeeCave>("hot", ShowHotTime).After(3),
        Exhibit::Popup<PopupCoffeeCave>("reward", [] { ShowCellar(2, -3); }).After(3),
        Exhibit::Popup<PopupCoffeeCave>("climb", Climb).After(2.4),
        Exhibit::Popup<PopupCoffeeCave>("tutorial", ShowTutorial),
        Exhibit::Popup<PopupCoffeeCave>("prize", ShowPrize),
        Exhibit::Popup<PopupCoffeeCaveStart>("", [] { ShowAtRace<PopupCoffeeCaveStart>(); }),
        Exhibit::Popup<PopupCoffeeCaveDetail>(),
        Exhibit::Popup<PopupCoffeeCaveUseCash>("", [] { ShowPrice(EType::per_low); }),
        Exhibit::Popup<PopupCoffeeCaveUseCash>("wash", [] { ShowPrice(EType::buy_wash); }),
        Exhibit::Popup<PopupCoffeeCaveReward>("", [] { ShowCoffees({"32"}); }),
        Exhibit::Popup<PopupCoffeeCaveReward>("all",
                                              [] {
                                                  // Ids 30 and 31 come twice, so the picture also
                                                  // covers a coffee that was won more than once.
                                                  ShowCoffees({"30", "31", "32", "30", "41", "42", "40", "31"});
                                              }),
        Exhibit::Popup<PopupCoffeeCaveNoReward>("",
                                                [] {
                                                    ShowAtRace<PopupCoffeeCaveNoReward>({{"rank", 31}});
                                                }),
        Exhibit::Popup<PopupCoffeeCaveMiniGame>("", Pour).After(4.2),
        Exhibit::Popup<PopupCoffeeCaveMiniGame>("ready", Pour),
        Exhibit::Popup<PopupTalkBox>("milk", [] { ShowLesson(1); }).After(3),
        Exhibit::Popup<PopupCoffeeCaveMiniGame>("lesson", [] { ShowLesson(2); }),
        Exhibit::Popup<PopupCoffeeCaveMiniGame>("full", FillTheCup).After(16.9),
        Exhibit::View("WorldMap_coffee", [] { ShowBanner(53); }),
        Exhibit::View("WorldMap_coffee_reward", [] { ShowBanner(-3); }),
        Exhibit::View("Film_coffee_normal", [] { ShowFilm(StreamingVideo::VideoName_CoffeeCave_Normal, 400); })
            .After(1.6),
        Exhibit::View("Film_coffee_caffeine", [] { ShowFilm(StreamingVideo::VideoName_CoffeeCave_Caffeine, 450); })
            .After(1.9),
    });

}  // namespace
