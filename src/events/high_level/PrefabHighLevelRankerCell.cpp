#include "events/high_level/PrefabHighLevelRankerCell.h"

#include "core/ExtensionMethod.h"
#include "data/model/records/Ranking.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/high_level/HighLevel.h"
#include "events/shared/races/RankClimb.h"
#include "locale/ProjectExtensions.h"
#include "ui/widgets/UiHelper.h"

COMPONENT(PrefabHighLevelRankerCell);

void PrefabHighLevelRankerCell::Describe(Fields& field) {
    FIELDS(field, OBJ_userInfo, OBJ_myInfo, OBJ_Particle, IMG_base, IMG_glow, TXT_rank, TXT_point, TXT_userName,
           TXT_myPoint, TXT_myRank, TXT_myName);
}

void PrefabHighLevelRankerCell::Reset(const ServerDatas::Ranking& inData, bool isMine) {
    const auto& event = EventHelper::HighLevel::It();
    _rank = ExtensionMethod::IntValue(inData.rank);
    _point = ExtensionMethod::IntValue(inData.point);
    OBJ_myInfo->SetActive(isMine);
    OBJ_userInfo->SetActive(!isMine);
    OBJ_Particle->SetActive(false);
    IMG_glow->color.a = 0;
    (isMine ? TXT_myRank : TXT_rank)->SetText(Text::From(_rank));
    (isMine ? TXT_myPoint : TXT_point)->SetText(Text::From(_point));
    if (isMine) event.SetupMyProfile(nullptr, TXT_myName);
    else
        event.SetupOtherProfile(ExtensionMethod::IntValue(inData.user_id), nullptr, {}, TXT_userName,
                                ProjectExtensions::Decrypt(inData.name));
}

void PrefabHighLevelRankerCell::DisableAll(bool bShow) { IMG_base->gameObject->SetActive(bShow); }

// The climb

void PrefabHighLevelRankerCell::SetPrevData(int prevRank, int prevPoint) {
    _prevRank = prevRank;
    _prevPoint = prevPoint;
    TXT_myRank->SetText(Text::From(prevRank));
    TXT_myPoint->SetText(Text::From(prevPoint));
}

Routine PrefabHighLevelRankerCell::Co_ChangePoint() {
    return UiHelper::Co_ChangePoint(TXT_myPoint, _prevPoint, _point, 12, 6, 1, "UI_IcyScore_Up", {});
}

Routine PrefabHighLevelRankerCell::Co_ChangeRank() { return RankClimb::Co_ChangeRank(TXT_myRank, _prevRank, _rank); }

void PrefabHighLevelRankerCell::Glow(float alpha, double seconds) {
    Tween::Fade(*IMG_glow, alpha, seconds).Ease(EEase::LINEAR);
}

void PrefabHighLevelRankerCell::Land() {
    OBJ_Particle->SetActive(true);
    Glow(0, 0.5);
}
