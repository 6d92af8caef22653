/*
 * Gives the one shared Statics and answers what takes more than a look at a table: the versions as
 * text, which features are on for this client, and the deck of cards.
 */
#include "data/statics/Statics.h"

#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "data/statics/Setting.h"
#include "data/statics/events/TaroItem.h"
#include "engine/Single.h"
#include "engine/values/FieldsJson.h"

Statics& Statics::Instance() { return Single<Statics>(); }

std::optional<std::string> Statics::GetVersions() const {
    if (versions.IsEmpty()) return std::nullopt;
    return ToJson(versions).WriteCompact();
}

// The first version whose errors are reported to the maker; 0: none
static constexpr Setting REMOTE_REPORT_CLIENT_VERSION{"remote_report_client_version", "0"};

bool Statics::IsEnabledRemoteReport() const {
    const std::string since = REMOTE_REPORT_CLIENT_VERSION();
    return since != "0" && QORCommon::CompareVersion(since) >= 0;
}

// The first version that uses the publishing platform
static constexpr Setting PARLO_ENABLE_VERSION{"parlo_enable_version", ""};

// While the server gives no version the answer is false, and nothing is compared.
bool Statics::IsEnabledParloSdk() const {
    return PARLO_ENABLE_VERSION.IsGiven() && QORCommon::CompareVersion(PARLO_ENABLE_VERSION()) >= 0;
}

bool Statics::IsExaminModeParloSdk() const { return QorBuildSettings::PARLO_INSPECTION_MODE(); }

// An empty table returns before the deck is made; otherwise an early call would fix an empty deck
// for good. A table with rows but no cards does give an empty deck, not null.
const Statics::TaroDeck* Statics::taro_card() {
    if (_taro_card) return &*_taro_card;
    if (taro_item.IsEmpty()) return nullptr;
    TaroDeck& deck = _taro_card.emplace();
    for (const auto& [id, item] : taro_item)
        if (item->IsCard() && !deck.Has(item->card_id)) deck.Set(item->card_id, item);
    return &deck;
}
