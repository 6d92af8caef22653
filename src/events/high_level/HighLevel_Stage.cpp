#include "core/GameConfig.h"
#include "events/high_level/HighLevel.h"
#include "events/high_level/InGameVivErediQuenbyObject.h"
#include "events/high_level/InGameVivErediWinBonusEffect.h"
#include "events/high_level/PopupHighLevel.h"
#include "puzzle/board/background/InGameBGPainter.h"
#include "sound/SoundManager.h"
#include "stage/InGameInitialMotionHandler.h"
#include "stage/InGameStarter.h"
#include "stage/records/InGameDataManager.h"
#include "ui/popup/PopupManager.h"

// The ranking's own stages

namespace EventHelper {

void HighLevel::OnStartPopupLeft() {
    if (InGameStarter::IsHighLevel()) PopupManager::Instance().Reserve<PopupHighLevel>();
}

int HighLevel::StageBackground() const {
    return InGameStarter::IsHighLevel() ? InGameBGPainter::BG_ID_EVENT_HIGH_LEVEL : 0;
}

// Whoever wins them in a row has Quenby's help.
Routine HighLevel::Co_OpenStage(Ref<InGameInitialMotionHandler> opening) {
    constexpr float WIN_BONUS_TIME = 1.2f;  // seconds
    if (!InGameStarter::IsHighLevel() || InGameDataManager::it().GetWinningStreakCount() < 1) co_return;
    opening->CountMotion();
    if (const auto bonus = InGameVivErediWinBonusEffect::Create()) {
        opening->Keep(bonus->gameObject);
        bonus->transform->SetParent(&opening->Stage());
        bonus->transform->SetLocalPosition(
            {GameConfig::RESOLUTION_WIDTH / 2.f, GameConfig::RESOLUTION_HEIGHT / 2.f, 0});
        bonus->Show();
        SoundManager::Instance().PlaySFX("Mission_Block_Complete");
        co_await Seconds(WIN_BONUS_TIME);
        if (bonus) GameObject::Destroy(bonus->gameObject);
    }
    co_await InGameVivErediQuenbyObject::Co_Act(opening, InGameVivErediQuenbyObject::EAction::axe);
}

}  // namespace EventHelper
