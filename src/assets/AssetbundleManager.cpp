#include "assets/AssetbundleManager.h"

#include "app/LoadingManager.h"

void AssetbundleManager::WaitDownloadAndMoveWorldMap(bool showsIntroScene) {
    LoadingManager::Instance().LoadScene(showsIntroScene ? "Intro" : "WorldMap",
                                         LoadingManager::ELoadingType::DAILY_PICTURE,
                                         [] { LoadingManager::Instance().Hiding(); });
}
