/*
 * Remembers what the start of an attempt has cost until it is clear whether the attempt takes
 * place. NotePaid and NoteAdvert leave the notes; then either OnPlayable drops them and counts the
 * attempt, or GiveBack books the goods back. Both clear the payment's note, so one payment isn't
 * returned twice.
 */
#include "stage/records/StageAttempt.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "data/ItemIdsData.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/service/OfflineAction.h"
#include "device/adverts/ADsWrapper.h"
#include "events/EventHelper.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "storage/ELOCAL_DATA_KEY.h"

// A flag, so that it goes the way of the payment.
static constexpr const char* PAID_START = "PAID_START";

void StageAttempt::NotePaid(const std::string& itemIds) {
    OfflineValidationDataManager::Instance().SetUserFlag(PAID_START, itemIds, true);
}

static constexpr auto ADVERT = ADsWrapper::AdsType::InGameItemFerrow;
static constexpr const char *ON_HIS_WAY = "ON_HIS_WAY", *HERE = "HERE";

void StageAttempt::NoteAdvert() { ADsWrapper::HandInEarned(ADVERT, ON_HIS_WAY); }

std::vector<ItemIdsData> StageAttempt::Paid() {
    const std::string paid = UserFlagExtension::GetText(PAID_START);
    return paid.empty() ? std::vector<ItemIdsData>() : ItemIdsData::ParseItemIDs(paid);
}

void StageAttempt::GiveBack() {
    using ServerStatics::OfflineAction;
    // Stands before the early return, because an advert may have been noted without any payment.
    ADsWrapper::SettleEarned(ADVERT, ON_HIS_WAY);
    const std::vector<ItemIdsData> paid = Paid();
    if (paid.empty()) return;
    OfflineValidationDataManager& log = OfflineValidationDataManager::Instance();
    const OfflineValidationDataManager::OneChange change;
    for (const ItemIdsData& item : paid) {
        const bool isHeart = item.item_type == OfflineAction::TYPE_HEART;
        // Skips just this item: if a heart and a booster were paid and the hearts are full, the
        // booster still comes back, and the note is cleared all the same.
        if (isHeart && ServerModel::Instance().heartSimulator->IsFull()) continue;  // it has grown again
        log.UpdateOfflineLog(isHeart ? OfflineAction::ID_GET_HEART_GAME : OfflineAction::ID_GET_ITME_GAME,
                             item.item_type, item.item_subId, item.item_count, true);
    }
    NotePaid("");
}

void StageAttempt::OnPlayable() {
    const OfflineValidationDataManager::OneChange change(false);
    if (!UserFlagExtension::GetText(PAID_START).empty()) NotePaid("");
    ADsWrapper::SettleEarned(ADVERT, HERE);
    // The notes above are settled in these modes too, but their attempts are neither counted nor
    // told to the events.
    if (GameConfig::INGAME_TESTER || GameConfig::INGAME_MAP_EDITOR || EveryoneTubeManager::it().IsPlaying()) return;
    const InGameDataManager& record = InGameDataManager::it();
    const int ended = record.GetStageFailCount() + record.GetStageQuitCount();
    // The count must be above the attempts that have ended: with 4 tries stored but 3 failures and
    // 2 quits, it becomes 6, not 5.
    ELOCAL_DATA_KEY::INGAME_DATA_STAGE_TRY_COUNT.Set(std::max(record.GetStageTryCount(), ended) + 1);
    // Each event may add its calls to this one list, so they travel in a single batch, and nothing
    // is sent when none has any.
    Json calls = Json::Array();
    for (auto* event : EventHelper::EventInstances()) event->OnStagePlayable(calls);
    if (calls.Count() > 0) Server::Instance().batch({}, calls);
}
