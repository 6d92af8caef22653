#include "app/loading/SeasonSwitch.h"
#include "app/title/TitleSceneMain.h"
#include "assets/DataUrlExtension.h"
#include "core/GameConfig.h"
#include "core/WorldFiles.h"
#include "data/model/ServerModel.h"
#include "data/statics/ServerUrl.h"
#include "data/statics/Stage.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/AssetbundleUrl.h"
#include "data/statics/downloads/DataUrl.h"
#include "data/statics/downloads/WebImageUrl.h"
#include "data/statics/events/WendelLevelHvn.h"
#include "data/statics/messages/LocalPush.h"
#include "data/statics/shop/Payment.h"
#include "data/statics/texts/Loading.h"
#include "data/statics/world/Mission.h"
#include "data/statics/world/WorldStructure.h"
#include "engine/Log.h"
#include "events/EventCalendar.h"

namespace {

template <class Table, class... Values> void KeepEnabled(Table& table, const Values&... values) {
    table.RemoveIf([&](const auto&, const auto& row) { return !row->CheckEnabled(values...); });
}

// The world of an event goes with its event, and keeps nobody.
void LeaveClosedWorld() {
    const auto normal = GameConfig::PrevWorldMapInfo();
    if (GameConfig::IsEventWorld() && DataUrlExtension::GetUrl(DataUrlExtension::TILED()).empty())
        GameConfig::ReturnTo(normal, normal);
}

void AddEventStructures(Statics& statics) {
    using ServerStatics::WorldStructure;
    for (const auto& [key, ofEvent] : statics.event_structure) {
        const auto structure = std::make_shared<WorldStructure>();
        WorldStructure::ConvertEventStructureToWorldStructure(*structure, *ofEvent);
        if (!statics.world_structure.Add(key, structure)) Log::Error("Same structure key : " + key);
    }
}

}  // namespace

// The rows that go are back when the next start-up reads the tables.
void TitleSceneMain::CollectStaticData() {
    Statics& statics = Statics::Instance();
    KeepEnabled(statics.web_image_url);
    EventCalendar::Collect(_needServerModelUpdate);
    KeepEnabled(statics.payment);
    KeepEnabled(statics.data_url);
    LeaveClosedWorld();
    KeepEnabled(statics.mission);
    AddEventStructures(statics);
    ServerModel::Instance().total_mission = statics.mission;
    ServerModel::Instance().total_structure = statics.world_structure;
    SeasonSwitch::ResyncStatics();
    KeepEnabled(statics.stage);
    KeepEnabled(statics.loading);
    KeepEnabled(statics.assetbundle_url, HVN_TEXTURE_SIZE.Get());
    KeepEnabled(statics.server_detour_url);
    KeepEnabled(statics.wendel_level_hvn);
    KeepEnabled(statics.local_push);
}
