#include "app/loading/LoadingPicture.h"

#include <vector>

#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/GameConfig.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/texts/Loading.h"
#include "engine/files/Resources.h"
#include "engine/values/Random.h"
#include "locale/ProjectExtensions.h"
#include "stage/tube/EveryoneTubeManager.h"

namespace {

using LoadingRows = std::vector<const ServerStatics::Loading*>;

LoadingRows FittingLoadingRows() {
    constexpr int TUBE_SEASON = 9998;
    const bool isTube = EveryoneTubeManager::it().IsPlaying();
    const int stage = ServerModel::Instance().currentStage();
    LoadingRows all, fitting;
    for (const auto& [id, row] : Statics::Instance().loading) {
        all.push_back(row.get());
        if (isTube ? row->season == TUBE_SEASON
                   : row->season == GameConfig::GetWorldInfo() && row->ContainsStage(stage))
            fitting.push_back(row.get());
    }
    return isTube && fitting.empty() ? all : fitting;
}

// A row whose bundle has no address passes its chance to the next.
const ServerStatics::Loading* DrawLoadingRow(const LoadingRows& rows) {
    float sum = 0;
    for (const auto* row : rows) sum += float(row->weight);
    const float drawn = Random::Float(0, sum);
    sum = 0;
    for (const auto* row : rows) {
        sum += float(row->weight);
        if (drawn < sum && !AssetbundleUrlExtension::GetPath(row->assetbundle_key).empty()) return row;
    }
    return nullptr;
}

}  // namespace

LoadingPicture LoadingPicture::Choose() {
    LoadingPicture picture;
    const LoadingRows rows = FittingLoadingRows();
    if (const auto* row = rows.empty() ? nullptr : DrawLoadingRow(rows)) {
        using enum WorldMapAssetBundleManager::EBundleStatus;
        const std::string bundle = AssetbundleUrlExtension::GetPath(row->assetbundle_key);
        const auto status = WorldMapAssetBundleManager::CheckBundleStatus(bundle);
        if (status == Done || status == IsNotLoadedMemory)
            picture.sprite = WorldMapAssetBundleManager::GetObject<Sprite>(bundle, row->sprite_name);
        if (!row->description.empty() && row->description != "NONE")
            picture.tip = ProjectExtensions::Locale(row->description);
    }
    if (!picture.sprite) picture.sprite = Resources::Load<Sprite>("UI_LOADING_image1");
    return picture;
}

Ref<Sprite> LoadingPicture::Background() { return Resources::Load<Sprite>(IsDaytime() ? "bg_day" : "bg_night"); }

bool LoadingPicture::IsDaytime() {
    const int hour = ServerModel::Instance().localServerTime().Hour();
    return hour >= 7 && hour <= 17;
}
