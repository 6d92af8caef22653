#include "tools/PretendGameServices.h"

#include <algorithm>

#include "account/GameCenterManager.h"
#include "data/model/ServerModel.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/platform/GameServices.h"
#include "engine/templates/Template.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(PretendGameServices);

// The game reports no scores by itself, so the last cleared stage counts as one.
static void ShowPretendLeaderboard() {
    using ProjectExtensions::Locale;
    const std::int64_t reported = GameServices::BestScore(GameCenterManager::Instance().LeaderboardId);
    const std::int64_t score = std::max<std::int64_t>(reported, ServerModel::Instance().currentStage() - 1);
    SimplePopup::Alert(score > 0 ? Locale("PRETEND_SERVICE_SCORE", score) : Locale("PRETEND_SERVICE_NO_SCORE"), {},
                       Locale("PRETEND_SERVICE_LEADERBOARD"));
}

void PretendGameServices::Install() {
    GameServices::Pretend({.achievements = [] { PopupManager::Instance().Show<PretendGameServices>(); },
                           .leaderboards = ShowPretendLeaderboard});
}

void PretendGameServices::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_medals);
}

void PretendGameServices::PrevOpen() {
    QorPopup::PrevOpen();
    const auto medalTemplate = Template::Load("Prefabs/UI/Popup/Common/PretendMedal");
    for (const auto& [stage, id] : GameCenterManager::Instance().AchivementDict) {
        const Transform& medal = *medalTemplate->Instantiate(OBJ_medals->transform)->transform;
        medal.Find("Stage")->GetComponent<Label>()->SetText(ProjectExtensions::Locale("PRETEND_SERVICE_STAGE", stage));
        medal.Find("Earned")->gameObject->SetActive(GameServices::IsUnlocked(id));
        medal.Find("Locked")->gameObject->SetActive(!GameServices::IsUnlocked(id));
    }
}
