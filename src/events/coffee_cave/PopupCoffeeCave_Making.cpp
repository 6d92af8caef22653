// Making coffee, and washing the cups

#include <numeric>

#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/Unasked.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/races/CoffeeInfo.h"
#include "device/AnalyticsManager.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/sound/VideoPlayer.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "events/coffee_cave/CoffeeCaveTableView.h"
#include "events/coffee_cave/PopupCoffeeCave.h"
#include "events/coffee_cave/PopupCoffeeCaveMiniGame.h"
#include "events/coffee_cave/PopupCoffeeCaveReward.h"
#include "events/coffee_cave/PopupCoffeeCaveUseCash.h"
#include "events/shared/RoundRequest.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "shop/PopupCashShopV2.h"
#include "sound/SoundManager.h"
#include "ui/Fading.h"
#include "ui/SimpleLoading.h"
#include "world/entry/ArrivalPopups.h"

using EventHelper::CoffeeCave;

// Making coffee

auto PopupCoffeeCave::MakingType() const -> EType {
    static constexpr int TUTORIAL_DONE = 2, LAST_HIGH_RANK = 5;
    const auto entry = CoffeeCave::EntryIn(Race());
    if (entry && ExtensionMethod::IntValue(entry->tuto_clear) < TUTORIAL_DONE) return EType::tuto;
    if (isHotTimeMode) return EType::per_hot;
    return CoffeeCave::It().Rank() > LAST_HIGH_RANK ? EType::per_low : EType::per_high;
}

// One, or as many as there are beans and cups for.
void PopupCoffeeCave::TakeCoffee(bool isOneShot) {
    if (CoffeeCave::It().Rank() == 0 || _isUncertain) return FetchStanding();
    if (_isTutorial) Fading::Hide(*OBJ_tutorial);
    const EType type = MakingType();
    if (CoffeeCave::Beans(Race()) < 1) return UseCash(type);
    if (CoffeeCave::CleanCups(Race()) < 1) {
        RefreshData();
        return RefreshQuenbySkin(false, false);
    }
    if (!NetworkHelper::IsOnline())
        return RoundRequest::TellOffline(WhileThere(*this, [this, isOneShot] { TakeCoffee(isOneShot); }));

    SetCollider(true);
    ServerModel::Instance().coffee = nullptr;
    ServerModel::Instance().coffee_list.clear();
    const auto addCalls = [race = Race(), name = std::string(NameOf(type)), isOneShot](Json& calls) {
        Server& server = Server::Instance();
        calls.Add(isOneShot ? server.coffee_makeCoffee({}, race, name, false, true)
                            : server.coffee_makeCoffeeAll({}, race, name, true));
        if (isOneShot) calls.Add(server.coffee_group({}, race, true));
    };
    const auto onAnswered = SimpleLoading::ShowUntil(
        WhileThere(*this, [this, type, isOneShot](bool isSuccess) { OnCoffeeMade(isSuccess, type, isOneShot); }));
    CoffeeCave::It().Send(Race(), addCalls, onAnswered);
}

void PopupCoffeeCave::OnCoffeeMade(bool isSuccess, EType type, bool isOneShot) {
    const ServerModel& model = ServerModel::Instance();
    const bool isKnown = model.coffee && CoffeeCave::CoffeeOf(model.coffee->id);
    const int coffees = isOneShot ? isKnown : int(model.coffee_list.size());
    if (isSuccess && coffees > 0) return _making.Start(*this, MakeCoffee(type, isOneShot, coffees));
    _isUncertain = !isSuccess && ServerFailure::IsAnswerLost();
    RefreshData();
    RefreshQuenbySkin(true, false);
    Log::Error(isOneShot ? "No Coffee Data!" : "No CoffeeList!");
}

// The answer that told of them was lost, or the game ended before the milk was poured.
bool PopupCoffeeCave::PourForLastCoffees() {
    const auto entry = CoffeeCave::EntryIn(Race());
    if (!entry || entry->game < 1 || _phase != E_PHASE::PLAYING || !NetworkHelper::IsOnline()) return false;
    const Unasked::Answer wish(false);  // what nobody has asked for waits until the player has left the cellar
    _making.Start(*this, Co_PourForLastCoffees(entry->game));
    return true;
}

Routine PopupCoffeeCave::Co_PourForLastCoffees(int pointsPerSecond) {
    SetCollider(true);
    co_await ArrivalPopups::Co_Show<PopupCoffeeCaveMiniGame>(
        {{"tuto", false}, {"race_id", Race()}, {"add_score", pointsPerSecond}});
    RefreshTableView(true, true);
    RefreshQuenbySkin(true, false);
    CheckAttendReward();
}

// The last ones of the shelf vanish, a frame apart.
Routine PopupCoffeeCave::Co_RemoveCup(int removeCount) {
    for (auto cup = cupList.rbegin(); cup != cupList.rend() && removeCount > 0; ++cup) {
        if (!(*cup)->IsActiveSelf()) continue;
        (*cup)->GetComponent<Animator>()->Play("disappear");
        if (--removeCount > 0) co_await NextFrame();
    }
    co_await Seconds(0.35);
}

// What the pouring may add for each second.
int PopupCoffeeCave::MiniGamePoints(bool isOneShot) {
    const ServerModel& model = ServerModel::Instance();
    const auto coffees = isOneShot ? std::vector{model.coffee} : model.coffee_list;
    return std::accumulate(coffees.begin(), coffees.end(), 0, [](int points, const auto& coffee) {
        const auto row = CoffeeCave::CoffeeOf(coffee->id);
        return points + (row ? row->game : 0);
    });
}

static Routine Co_Act(Ref<Skeleton> figure, const char* animation) {
    WaitForSignal done;
    figure->Play(animation, false, done);
    co_await done.Wait();
}

// From the machine to the reward. The cellar takes no touches until the player is back.
Routine PopupCoffeeCave::MakeCoffee(EType type, bool isOneShot, int usedCups) {
    using enum StreamingVideo::ESHOW_TYPE;
    SetCollider(true);
    if (usedCups > 0) co_await Co_RemoveCup(usedCups);
    RefreshData();
    const int miniGamePoint = MiniGamePoints(isOneShot);
    m_spine_machine->Play(isHotTimeMode ? "caffeine_start_1" : "start_1");
    m_spine_machine->Queue("idle2");
    SoundManager::Instance().PlaySFX("Coffecave_Machine");
    co_await Co_Act(m_spine_quenby, isHotTimeMode ? "caffeine_button1" : "button1");

    if (miniGamePoint > 0) {
        if (!isHotTimeMode) {
            SoundManager::Instance().PlaySFX("Coffecave_Feel");
            co_await Co_Act(m_spine_quenby, "feel1");
        }
        RefreshCoffeeMachine(false);
        const bool isTutorial = type == EType::tuto;
        co_await ArrivalPopups::Co_Show<PopupCoffeeCaveMiniGame>(
            {{"tuto", isTutorial}, {"race_id", Race()}, {"add_score", miniGamePoint}});
        co_await Co_ShowVideo(StreamingVideo::VideoName_CoffeeCave_Caffeine, scale, 800, 450);
    } else {
        RefreshCoffeeMachine(false);
        co_await Co_ShowVideo(StreamingVideo::VideoName_CoffeeCave_Normal, scale, 800, 400);
    }
    co_await ArrivalPopups::Co_Show<PopupCoffeeCaveReward>({{PopupCoffeeCaveReward::EParam::one_shot, isOneShot}});
    RefreshTableView(true, true);
    RefreshQuenbySkin(false, false);
}

Routine PopupCoffeeCave::Co_ShowVideo(std::string videoName, StreamingVideo::ESHOW_TYPE showType, int width,
                                      int height) {
    static constexpr float SECONDS_TO_LEAVE = 0.25f;
    const auto player = StreamingVideo::Create();
    if (!player) co_return;
    if (const Transform* veil = player->transform->Find("Veil"))
        veil->GetComponent<Image>()->color = {0, 0, 0, 0};  // other films come out of a white light
    SoundManager::Instance().PauseAll();
    player->PlayVideo(
        std::move(videoName), [] { SoundManager::Instance().ResumeAll(); }, false, false, width, height, 0.7f, showType,
        false);
    co_await Until([player] { return !player || !player->IsVideoShowing; });
    if (!player) co_return;

    using enum StreamingVideo::ESHOW_TYPE;
    const Vector3 size(float(width) / VideoPlayer::WIDTH, float(height) / VideoPlayer::HEIGHT, 1);
    if (showType == side) player->MoveVideoScene(0, VideoPlayer::WIDTH, SECONDS_TO_LEAVE);
    if (showType == scale) player->ScaleVideoScene(size, {}, SECONDS_TO_LEAVE);
    if (showType != none) co_await Seconds(SECONDS_TO_LEAVE);
    if (player) player->Exit(true);
}

// For cash

// Cups that the machine has washed are free.
void PopupCoffeeCave::UseCash(EType type) {
    if (_isUncertain) return FetchStanding();
    using EParam = PopupCoffeeCaveUseCash::EParam;
    if (type == EType::buy_wash && CoffeeCave::TimeToWash(Race()) <= TimeSpan()) {
        if (!NetworkHelper::IsOnline())
            return RoundRequest::TellOffline(WhileThere(*this, [this, type] { UseCash(type); }));
        return _washing.Start(*this, Co_WashTime());
    }
    PopupManager::Instance().Show<PopupCoffeeCaveUseCash>(
        {{EParam::raceId, Race()}, {EParam::type, type}},
        WhileThere(*this, [this, type](const Parameters& answer) { OnCashUsed(type, answer); }));
}

void PopupCoffeeCave::OnCashUsed(EType type, const Parameters& answer) {
    using EParam = PopupCoffeeCaveUseCash::EParam;
    if (answer.Get<bool>(EParam::noCash)) return GoToCashShop();
    if (!answer.Get<bool>(EParam::callback)) {
        _isUncertain = answer.Has(EParam::callback) && ServerFailure::IsAnswerLost();
        return;
    }
    SetCollider(true);
    if (type == EType::buy_wash) RefreshQuenbySkin(false, true);
    else _making.Start(*this, MakeCoffee(type, true, 0));
}

void PopupCoffeeCave::GoToCashShop() {
    AnalyticsManager::GoodsShop(AnalyticsManager::Path::No_CASH);
    PopupCashShopV2::ReservePopup(true, {}, {}, nullptr);
    Close();
}

// Washing

void PopupCoffeeCave::StopWashing() {
    _washing.Stop();
    SoundManager::Instance().StopSFX("Coffecave_Clean");
}

// After a refusal, or without a network, the player can do something else meanwhile.
Routine PopupCoffeeCave::Co_WashTime() {
    static constexpr double SECONDS_TO_RETRY = 30;
    TimeSpan left = CoffeeCave::TimeToWash(Race());
    if (left > TimeSpan()) SoundManager::Instance().PlaySFX("Coffecave_Clean");
    for (; left > TimeSpan(); left = CoffeeCave::TimeToWash(Race())) {
        TXT_wash_time->SetText(TimeManager::GetTimeString(int(left.TotalSeconds())));
        co_await Seconds(1);
    }
    TXT_wash_time->SetText(TimeManager::GetTimeString(0));
    SoundManager::Instance().StopSFX("Coffecave_Clean");
    while (true) {
        co_await Co_Wash();
        if (CoffeeCave::CleanCups(Race()) > 0) break;
        co_await Seconds(SECONDS_TO_RETRY);
    }
    RefreshQuenbySkin(false, false);
    RefreshData();
}

Routine PopupCoffeeCave::Co_Wash() {
    if (!NetworkHelper::IsOnline()) co_return;
    Json calls = Json::Array();
    calls.Add(Server::Instance().coffee_wash({}, Race(), false, true));
    const RoundRequest request(calls, 0);
    co_await request.Wait();
}
