#include "data/statics/Statics.h"

#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "data/statics/ESystem.h"
#include "data/statics/events/TaroItem.h"
#include "engine/Single.h"
#include "engine/values/FieldsJson.h"

Statics& Statics::Instance() { return Single<Statics>(); }

std::optional<std::string> Statics::GetVersions() const {
    if (versions.IsEmpty()) return std::nullopt;
    return ToJson(versions).WriteCompact();
}

// Both settings name the first version with it.
bool Statics::IsEnabledRemoteReport() const {
    const auto since = systems.Get(ESystem::REMOTE_REPORT_CLIENT_VERSION);
    return since && since->value != "0" && QORCommon::CompareVersion(since->value) >= 0;
}

bool Statics::IsEnabledParloSdk() const {
    const auto since = systems.Get(ESystem::PARLO_ENABLE_VERSION);
    return since && QORCommon::CompareVersion(since->value) >= 0;
}

bool Statics::IsExaminModeParloSdk() const { return QorBuildSettings::PARLO_INSPECTION_MODE(); }

const Statics::TaroDeck* Statics::taro_card() {
    if (_taro_card) return &*_taro_card;
    if (taro_item.IsEmpty()) return nullptr;
    TaroDeck& deck = _taro_card.emplace();
    for (const auto& [id, item] : taro_item)
        if (item->IsCard() && !deck.Has(item->card_id)) deck.Set(item->card_id, item);
    return &deck;
}
