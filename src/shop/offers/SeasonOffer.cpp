/*
 * Runs the season's offer from the reading of its round to the structure at its end. An essential
 * check picks the race of the running round, or of an ended one that still owes its structure, has
 * the server tell which gifts are taken, and enters that race, which sets RaceId, the step ids,
 * the gifts and the look together. What the player has is worked out from payment counts and gift
 * records; player flags carry the gift last asked for and the structures seen over to later
 * starts. The popup's cells and the story rest on that state.
 */
#include "shop/offers/SeasonOffer.h"

#include <algorithm>

#include "assets/AssetbundleUrlExtension.h"
#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/shop/OfferReward.h"
#include "data/model/records/world/StructureStat.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/offers/SeasonOffer.h"
#include "data/statics/shop/Payment.h"
#include "engine/Log.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/mission_event/MissionEvent.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/shared/RoundRequest.h"
#include "events/shared/Story.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "server/UnseenRewards.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "shop/offers/PopupSeasonOfferCell.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

namespace EventHelper {

using ServerStatics::Payment;

static constexpr PlayerFlag<int> GIFT_ASKED_FOR{"SEASON_GIFT_ASKED_FOR"};  // the id of its step
// "AREA_SUMMER01_SLIDE,": a structure's own record is only there in its world
static constexpr PlayerFlag<std::string> STRUCTURES{"SEASON_OFFER_STRUCTURES"};

// Sorted by offer_id; the sort is stable, so rows with the same offer_id keep the order of the
// table.
static auto StepsOf(int race) {
    auto steps = RowFilter::Where(Statics::Instance().season_offer, [race](const ServerStatics::SeasonOffer& step) {
        return step.condition_val == race;
    });
    std::ranges::stable_sort(steps, {}, &ServerStatics::SeasonOffer::offer_id);
    return steps;
}

// A negative payment id marks a gift; 0 and above is something to buy.
static bool IsGift(const std::shared_ptr<ServerStatics::SeasonOffer>& step) { return step->GetPaymentId() < 0; }

static bool IsTaken(const ServerDatas::OfferReward& gift) { return Text::ToLower(gift.purchased) == "true"; }

// Null when the event is no MissionEvent, so callers have to check.
static MissionEvent* SeasonOf(int eventId) { return dynamic_cast<MissionEvent*>(GetEventBaseByEventId(eventId)); }

void SeasonOffer::Reset() {
    ReleasePopupCell();
    EventBase::Reset();
    // With no race and no ids, HasAllPurchased is false and MakeCells makes nothing until a race
    // is entered again.
    RaceId = RelatedSeasonalEventType = 0;
    ForceMoveWorldForFinalReward = _hasOfferedRide = false;
    _currentActiveIds.clear();
    _purchasedFreeItemIds.clear();
    _finalRewardData = {};
    _reading = {};
}

// The round

Routine SeasonOffer::Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) {
    if (reason != FlowStatus::EssentialCheck || !NetworkHelper::IsOnline()) co_return;
    // Comes before the search for a race, which asks HasStructure and may end the check early.
    NoteStructure();
    const auto rounds = Running();
    const int race = rounds.empty() ? EndedRaceThatOwes() : rounds.front()->subevent_id;
    if (race == 0) co_return;
    co_await Co_ReadRace(race);
    // Asked after the wait, since things may have changed while the answer was on its way.
    if (!skipProcess()) co_await Co_ResumeFinalReward();
}

// The last step may have been bought just before the end, or its order have gone through after it. Whether the gifts
// were taken in time is then the server's to say.
int SeasonOffer::EndedRaceThatOwes() const {
    for (const auto& [id, round] : Statics::Instance().permanent_event) {
        // By the round's own clock. A round whose end is this very moment counts as ended.
        if (round->event_id != EVENT_ID || round->end_date > round->serverTimeLocalOrGmt()) continue;
        const auto steps = StepsOf(round->subevent_id);
        // Gifts pass unchecked here: of one gift and two packs, the two packs decide. all_of is
        // also true for a round without steps, but then hasOpenReward is false and nothing is
        // owed.
        const bool isBought =
            std::ranges::all_of(steps, [this](const auto& step) { return IsGift(step) || IsPurchasedItem(step->id); });
        const bool hasOpenReward = std::ranges::any_of(steps, [](const auto& step) {
            const std::string reward = Json::Parse(step->final_reward_data)["reward"].AsText();
            return !reward.empty() && !HasStructure(reward);
        });
        if (isBought && hasOpenReward) return round->subevent_id;
    }
    return 0;
}

// Without an answer everything stays as it was.
Routine SeasonOffer::Co_ReadRace(int race) {
    const auto steps = StepsOf(race);
    // Only gifts need the server's word, so a race without them is entered at once. EnterRace
    // takes the first step, hence the check for an empty list.
    if (std::ranges::none_of(steps, IsGift)) {
        if (!steps.empty()) EnterRace(race);
        co_return;
    }
    WaitForSignal noted;
    const auto onAnswered = [race, noted](bool isSuccess) {
        if (isSuccess) It().EnterRace(race);
        // Signalled after a failure too, or the routine would wait forever.
        noted.Signal();
    };
    // Going through _reading lets Co_PrepareCells find this request under way and join it.
    Server::Instance().seasonoffer(_reading.Of(race, onAnswered), race, false);
    co_await noted.Wait();
}

// Needs at least one step for the race. RaceId has to be set first: NoteGifts settles only a gift
// of that race, and ParsePopupData finds its row by it.
void SeasonOffer::EnterRace(int race) {
    const auto steps = StepsOf(race);
    RaceId = race;
    RelatedSeasonalEventType = steps.front()->related_event_type;
    const auto described = std::ranges::find_if(
        steps, [](const auto& step) { return !ExtensionMethod::IsNullOrEmpty(step->final_reward_data); });
    if (described != steps.end()) ParseFinalRewardData((*described)->final_reward_data);
    _currentActiveIds.clear();
    for (const auto& step : steps) _currentActiveIds.push_back(step->id);
    NoteGifts(true);
    ParsePopupData();
}

// Builds the list anew from the server's records, so an id that OnPurchased added goes again if
// they don't confirm it. Settling comes last because it asks IsPurchasedItem, which reads this
// list.
void SeasonOffer::NoteGifts(bool isAnswered) {
    _purchasedFreeItemIds.clear();
    for (const auto& [key, gift] : ServerModel::Instance().offer_reward_set)
        if (IsTaken(*gift)) _purchasedFreeItemIds.push_back(ExtensionMethod::IntValue(gift->id));
    SettleLastGift(isAnswered);
}

// What the player has

// The same packs come back each summer. Purchases are recorded in UTC.
static std::string BeginOf(int race) {
    // The latest round that has begun wins. If this race ran last summer and runs again now, both
    // have begun and the second start is returned, so last summer's purchases don't count. A round
    // still to come is skipped, and an empty optional is less than any date, so the first match
    // replaces it.
    std::optional<ServerTime> begin;
    for (const auto& [id, round] : Statics::Instance().permanent_event)
        if (round->event_id == SeasonOffer::EVENT_ID && round->subevent_id == race &&
            round->start_date <= round->serverTimeLocalOrGmt())
            begin = std::max(begin, std::optional(round->InUtc(round->start_date)));
    return begin ? begin->ToText() : "";
}

bool SeasonOffer::IsPurchasedItem(int id) const {
    const auto step = Statics::Instance().season_offer.Get(id);
    if (!step) return false;
    // The parameter is the id of the row, but gifts are kept by offer_id.
    if (IsGift(step)) return std::ranges::count(_purchasedFreeItemIds, step->offer_id) > 0;
    const std::string begin = BeginOf(step->condition_val);
    // Either of the step's two payment ids is enough, whichever it was bought under.
    return Payment::GetPaymentCountSince(step->payment_id_aos, begin) > 0 ||
           Payment::GetPaymentCountSince(step->payment_id_ios, begin) > 0;
}

// Takes an offer_id, unlike IsPurchasedItem, which takes the id of the row.
void SeasonOffer::OnPurchased(int offerId) {
    if (std::ranges::count(_purchasedFreeItemIds, offerId) == 0) _purchasedFreeItemIds.push_back(offerId);
}

bool SeasonOffer::HasAllPurchased() const {
    // all_of is true for an empty list, so without this check the player would seem to have
    // everything before a race is read.
    return !_currentActiveIds.empty() &&
           std::ranges::all_of(_currentActiveIds, [this](int id) { return IsPurchasedItem(id); });
}

bool SeasonOffer::IsSoldOut() const {
    const auto rounds = Running();
    // RaceId may still be that of an earlier round. If race 3 runs and 2 was read last, the steps
    // of 2 say nothing about 3, so the answer is false and the banner stays.
    return !rounds.empty() && rounds.front()->subevent_id == RaceId && HasAllPurchased();
}

bool SeasonOffer::HasGiftLeft() const {
    return std::ranges::any_of(StepsOf(RaceId),
                               [this](const auto& step) { return IsGift(step) && !IsPurchasedItem(step->id); });
}

bool SeasonOffer::IsTutorialRequired() const {
    const auto& gifts = ServerModel::Instance().offer_reward_set;
    // Without any record the answer is false: an empty set doesn't show that no gift was taken.
    return std::ranges::any_of(StepsOf(RaceId), IsGift) && !gifts.IsEmpty() &&
           std::ranges::none_of(gifts, [](const auto& entry) { return IsTaken(*entry.value); });
}

// Gifts

void SeasonOffer::TakeGift(const Step& step, std::function<void(bool isTaken)> onDone) {
    constexpr float SPINNER_DELAY = 1;  // seconds
    Server& server = Server::Instance();
    // Stored before the request goes out. If the game ends before the answer, SettleLastGift still
    // finds the step at a later reading.
    GIFT_ASKED_FOR.Set(step.id);
    // isAnswered says that the server's records are fresh, so a gift missing from them is really
    // not taken. isTold keeps the alert below from appearing.
    const auto finish = [step, onDone = std::move(onDone), waiting = SimpleLoading::Show(SPINNER_DELAY)](
                            bool isAnswered, bool isTold) {
        waiting.Release();
        It().NoteGifts(isAnswered);
        const bool isTaken = It().IsPurchasedItem(step.id);
        if (!isTaken && !isTold) SimplePopup::Alert("E_NETWORK_ERROR", {}, {}, true);
        onDone(isTaken);
    };
    // A failed request may still have given the gift. So the records are read again, and they
    // decide, not the first reply. The race is kept from the time of the tap, as RaceId may change
    // while the answers are out.
    const auto onAnswered = [finish, race = RaceId](bool isSuccess) {
        if (isSuccess) return finish(true, false);
        const bool isTold = ServerFailure::IsAnswerLost();
        const auto onFetched = [finish, isTold](bool isAnswered) {
            finish(isAnswered, isTold || (!isAnswered && ServerFailure::IsAnswerLost()));
        };
        Server::Instance().seasonoffer(onFetched, race, false);
    };
    server.batch(onAnswered, Json::Array().Add(server.seasonoffer_reward({}, RaceId, step.offer_id, true)));
}

// The points that come with a gift are the device's to count. They wait until the server says that the player has the
// gift, even if that is at the next start.
void SeasonOffer::SettleLastGift(bool isAnswered) const {
    const auto step = Statics::Instance().season_offer.Get(GIFT_ASKED_FOR.Get());
    // The flag is left in place for a gift of another race, until that race is read.
    if (!step || step->condition_val != RaceId) return;
    const bool isTaken = IsPurchasedItem(step->id);
    // Not taken and no answer leaves the matter open, so the flag stays for the next try. Not
    // taken according to an answer drops the flag without points.
    if (!isTaken && !isAnswered) return;
    // Lives to the end of the method, so it spans the dropped flag, the points and the unseen
    // reward. Dropping the flag is what keeps a later reading from crediting the same gift again.
    const OfflineValidationDataManager::OneChange change;
    GIFT_ASKED_FOR.Forget();
    if (!isTaken) return;
    CreditSeasonalPoints(*step);
    UnseenRewards::Add(GIFT, step->item_ids);
}

// Adds nothing if the step has no points, its season is no MissionEvent or the schedule has no row
// for that event.
void SeasonOffer::CreditSeasonalPoints(const Step& step) const {
    const auto round = RowFilter::First(
        Statics::Instance().permanent_event,
        [&](const ServerStatics::PermanentEvent& event) { return event.event_id == step.related_event_type; });
    MissionEvent* season = SeasonOf(step.related_event_type);
    if (step.seasonal_item > 0 && season && round)
        season->AddPoints(round->subevent_id, "season_offer", step.seasonal_item);
}

// The popup's cells

void SeasonOffer::ReadyForPopupOpen(std::function<void(bool isReady)> callback) {
    PopupManager::Instance().StartRoutine(Co_PrepareCells(std::move(callback)));
}

// The arrival may still wait for the answer. Or the map has missed the round's beginning, without a network or because
// it slept.
Routine SeasonOffer::Co_PrepareCells(std::function<void(bool isReady)> callback) {
    const auto rounds = Running();
    // Without a running round the race read last is kept, so its popup can still be prepared after
    // the end.
    const int race = rounds.empty() ? RaceId : rounds.front()->subevent_id;
    if (race != RaceId) {
        const auto waiting = SimpleLoading::Show(0);
        // Joins the arrival's request instead of sending a second one. The next line asks anew
        // only if that didn't bring the race.
        if (_reading.IsOnItsWay(race)) co_await _reading.Join(race);
        if (race != RaceId) co_await Co_ReadRace(race);
    }
    // After a failed reading RaceId is still the old race. The comparison then answers false,
    // rather than making cells of steps that no longer run.
    callback(race == RaceId && MakeCells());
}

bool SeasonOffer::MakeCells() {
    ReleasePopupCell();
    if (_currentActiveIds.empty()) return false;
    const auto plan = BundleAsset<Template>(ASSETBUNDLE_KEY(), "PopupSeasonOfferCell");
    if (!plan) {
        Log::Error("The season's offer has no PopupSeasonOfferCell in its bundle");
        return false;
    }
    _cellContainer = GameObject::Create("season_offer_pool");
    // The inactive parent keeps the cells out of sight while they are made.
    _cellContainer->SetActive(false);
    for (const int id : _currentActiveIds) {
        _popupCells.push_back(plan->Instantiate<PopupSeasonOfferCell>(_cellContainer->transform));
        // One cell that fails is enough to refuse the popup. Those made so far stay in the list
        // until the next ReleasePopupCell.
        if (!_popupCells.back()->Init(id)) return false;
    }
    return true;
}

// The list is emptied before the first cell goes, so a call from within finds nothing to destroy
// twice. Cells are destroyed one by one, so that one which hangs under another parent by then goes
// too.
void SeasonOffer::ReleasePopupCell() {
    for (const auto& cell : std::exchange(_popupCells, {}))
        if (cell) GameObject::Destroy(Ref(cell->gameObject));
    if (_cellContainer) GameObject::Destroy(std::exchange(_cellContainer, nullptr));
}

// The structure

void SeasonOffer::ParseFinalRewardData(std::string_view text) {
    const Json data = Json::Parse(text);
    FinalRewardData& reward = _finalRewardData;
    if (const Json popup = data["popup"]) {
        reward.popup_skeleton = popup["skeleton"].AsText();
        reward.popup_assetPath = popup["asset_path"].AsText();
        reward.popup_pictureName = popup["picture_name"].AsText();
        // "800x512" gives a width of 800 and a height of 512. A text without exactly two parts,
        // such as "800", leaves the size as it was.
        const auto size = Text::Split(popup.Has("image_size") ? popup["image_size"].View() : "800x512", 'x');
        if (size.size() == 2) {
            reward.img_width = ExtensionMethod::IntValue(size[0]);
            reward.img_height = ExtensionMethod::IntValue(size[1]);
        }
    }
    reward.luaName = data["lua"].AsText();
    reward.rewardName = data["reward"].AsText();
}

void SeasonOffer::DisplayFinalRewardPopup(std::function<void()> onClosed) const {
    using enum PopupAngelReward::EParam;
    const FinalRewardData& reward = _finalRewardData;
    PopupAngelReward::Show(
        std::move(onClosed), true,
        {Parameters{
            {S_SKELETON_NAME, reward.popup_skeleton},
            {V_CUSTOM_REWARD_SIZE, Vector2(float(reward.img_width), float(reward.img_height))},
            {COMMON_BUNDLE_REWARD, Text::Format("{0},{1},{2}", AssetbundleUrlExtension::GetPath(reward.popup_assetPath),
                                                "", reward.popup_pictureName)}}});
}

bool SeasonOffer::HasStructure(const std::string& id) {
    // The comma ends the id. Without it "AREA_1" would be found in "AREA_10,".
    return ServerModel::Instance().structure_stat_set.Get(id) || Text::Contains(STRUCTURES.Get(), id + ",");
}

void SeasonOffer::NoteStructure() const {
    for (const auto& [id, step] : Statics::Instance().season_offer) {
        // The flag is read anew for each step because the loop itself extends it: two steps with
        // the same reward add it once.
        const std::string reward = Json::Parse(step->final_reward_data)["reward"].AsText(), known = STRUCTURES.Get();
        if (!reward.empty() && HasStructure(reward) && !Text::Contains(known, reward + ","))
            STRUCTURES.Set(known + reward + ",");
    }
}

// The story is needed as well as the structure, since it is the story that builds it.
bool SeasonOffer::IsFinalRewardPossible() const {
    return !_finalRewardData.rewardName.empty() && !_finalRewardData.luaName.empty() &&
           !HasStructure(_finalRewardData.rewardName);
}

// The callback is run on both ways, after the story or at once, and Co_ResumeFinalReward relies on
// that to stop waiting.
void SeasonOffer::RequestFinalRewardLuaScript(std::function<void()> callback) {
    ForceMoveWorldForFinalReward = false;
    if (IsFinalRewardPossible() && GameConfig::GetWorldInfo() == RelatedSeasonalEventType)
        return PlayStory(_finalRewardData.luaName, [callback = std::move(callback)] {
            // Noted as soon as the story ends, while the player is still in the world that has the
            // structure's record.
            It().NoteStructure();
            if (callback) callback();
        });
    if (callback) callback();
}

// The player may have left before the story, or a purchase may have gone through late. In another world they are asked
// once, and find it there whenever they come.
Routine SeasonOffer::Co_ResumeFinalReward() {
    if (!HasAllPurchased() || !IsFinalRewardPossible()) co_return;
    if (GameConfig::GetWorldInfo() == RelatedSeasonalEventType) {
        WaitForSignal told;
        RequestFinalRewardLuaScript(told);
        co_await told.Wait();
    } else if (const MissionEvent* season = SeasonOf(RelatedSeasonalEventType);
               season && !std::exchange(_hasOfferedRide, true)) {
        // The flag is set only when the season's event was found, so a missing one doesn't use up
        // the single question.
        season->AskToRide();
    }
}

}  // namespace EventHelper
