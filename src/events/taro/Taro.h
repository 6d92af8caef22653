#pragma once

#include "data/statics/Setting.h"
#include "events/shared/SelfSettlingEvent.h"
#include "server/CallArguments.h"

namespace ServerDatas {
struct CardClock;
}
namespace ServerStatics {
struct PermanentEvent;
struct TaroItem;
}  // namespace ServerStatics

namespace EventHelper {

// Tamsin reads a card a day, and its luck lasts until midnight. The server keeps the cards; hearts, boosters and clears
// ask here which one is today's, and how strong it is.
class Taro : public EventBaseSingleton<Taro, SelfSettlingEvent> {
public:
    enum class CardID { None, HEART, CASH, CRAB, AXE, FERROW, SKUNK };

    static constexpr int EVENT_ID = PermanentEventExtension::TARO;
    static constexpr EventFacts FACTS{.category = E_EventCategory::Unclassified,
                                      .bundle = "taro",
                                      .rewardHours = Setting{"taro_reward_time", 24},
                                      .onMap = EventFacts::EOnMap::WHILE_IT_RUNS,
                                      .banner = ServerStatics::EWorldBannerId::BANNER_ID_TARO,
                                      .bookmark = ServerStatics::EBookmarkID::TARO};

    void Reset() override;

    // The card drawn so many days from today, by the clock of the cards; null for none.
    std::shared_ptr<ServerStatics::TaroItem> GetActiveCard(int dayOffset) const;

    // Looks today's and yesterday's card up. In a stage they stay as they were when it began, also past midnight.
    void CheckTodayCardID();
    CardID GetTodayCardID() const { return cachedTodayCardID; }
    CardID GetYesterdayCardID() const { return cachedYesterDayCard; }
    int CheckedDate() const { return _checkedDate; }  // the day of the year of that look; 0 before the first
    bool CheckBookmark() const { return cachedTodayCardID != CardID::None; }
    bool HasBookmark() const override { return CheckBookmark(); }

    float GetCardParam(CardID card) const;
    // In a stage that of its beginning, whatever the time is by now.
    int MarkForStages() const override { return int(GetTodayCardID()); }
    CardID CardOfStage() const;

    int BoosterCount(int itemId, int usual) const override;
    int CashAtClear(int cash) const override;
    void AddToStageRecord(Json& events) const override;

    void AddPullCalls(Json& calls) override;
    void OnNewDay() override { LookUpCards(); }  // the next arrival asks the server all the same
    Routine Co_TakeAdvertReward(int placement, std::string itemIds) override;  // twice the cash of a card

    bool WorldMapKickCondition_Intro() const override;
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;
    Routine Co_ClickBanner(ServerStatics::PermanentEvent e);  // refreshes the cards and opens their popup

    // For five cards. It can be had in the round's popup, and comes by itself within a day after the round.
    static constexpr const char* LAST_GIFT = "taro/final";  // in UnseenRewards
    static void ClaimLastGift(int raceId, ServerCallback onTried);

    // A draw is noted before it, since its answer may be lost. What its card gives waits in UnseenRewards.
    static constexpr const char* CARDS_GIFT = "taro/card";
    static void NoteDraw();
    static void FindUnseenGift();  // looks for a card that wasn't there when the draw was noted

protected:
    int HurdleLevel() const override;  // whoever has begun a round goes on, also when it opens later by now

private:
    void LookUpCards();
    int CountInStage(CardID card, int usual) const;  // the card's parameter, or the usual number without it
    static bool HasJoined(int raceId);
    Routine Co_Refresh(int raceId);
    Routine Co_Settle(Row round, bool* isDone) override;
    int RoundOfRecords() const override;
    std::function<void()> KeepRecords() const override;
    int RaceToAskFor() const;  // 0 for none
    static bool IsLastGiftDue(int raceId);

    TimeBy<ServerDatas::CardClock> _lookedUpOn;
    int _checkedDate = 0;
    CardID cachedTodayCardID = CardID::None, cachedYesterDayCard = CardID::None;
};

}  // namespace EventHelper
