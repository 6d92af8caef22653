#include "events/coffee_cave/CoffeeCaveCell.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "data/ItemIdsData.h"
#include "data/model/records/races/CoffeeInfo.h"
#include "engine/Time.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "locale/ProjectExtensions.h"
#include "ui/widgets/UiHelper.h"

using EventHelper::CoffeeCave;

COMPONENT(CoffeeCaveCell);

void CoffeeCaveCell::Describe(Fields& field) {
    FIELDS(field, OBJ_base, OBJ_Particle, IMG_mine, IMG_crown_1, IMG_crown_2, IMG_crown_3, IMG_glow, TXT_userName,
           TXT_rank, TXT_score, BTN_present, m_animator, RT_presnet_base, RT_presnet_layout, IMG_present);
}

void CoffeeCaveCell::Reset(int inRank, const ServerDatas::GroupCoffeeInfo* inData, bool isMine) {
    m_animator->gameObject->SetActive(false);
    if (!m_animator->states) m_animator->states = BundleAsset<AnimatorStates>("coffee", "rewardinfo");
    OBJ_Particle->SetActive(false);
    IMG_mine->gameObject->SetActive(isMine);
    SetPrevData(inRank + 1, inData ? ExtensionMethod::IntValue(inData->score) : 0);
    item_ids = CoffeeCave::It().PrizeOf(inRank + 1);
    BTN_present->gameObject->SetActive(!item_ids.empty());
    if (isMine) return ChangeMyName();
    CoffeeCave::It().SetupOtherProfile(inData ? ExtensionMethod::IntValue(inData->user_id) : 0, nullptr, {},
                                       TXT_userName, inData ? ProjectExtensions::Decrypt(inData->nickname) : "");
}

void CoffeeCaveCell::SetPrevData(int rank, int score) {
    ChangeRank(rank);
    TXT_score->SetText(Text::From(score));
}

void CoffeeCaveCell::ChangeRank(int rank) {
    const Ref<Image> crowns[] = {IMG_crown_1, IMG_crown_2, IMG_crown_3};
    for (int place = 1; place <= 3; ++place) crowns[place - 1]->gameObject->SetActive(place == rank);
    TXT_rank->gameObject->SetActive(rank > 3);
    TXT_rank->SetText(Text::From(rank));
}

void CoffeeCaveCell::ChangeMyName() { CoffeeCave::It().SetupMyProfile(nullptr, TXT_userName); }

void CoffeeCaveCell::DisableAll(bool bShow) { OBJ_base->SetActive(bShow); }

Routine CoffeeCaveCell::Co_ChangePoint(int prevPoint, int targetPoint) {
    if (prevPoint < targetPoint)
        co_await UiHelper::Co_ChangePoint(TXT_score, prevPoint, targetPoint, 12, 3, 0.9f, "UI_IcyScore_Up", {});
    TXT_score->SetText(Text::From(targetPoint));
}

void CoffeeCaveCell::OnClimb(RankClimb::EMoment moment, int rank) {
    using enum RankClimb::EMoment;
    if (moment == LIFTS) StartRoutine(Co_GlowFx(1, 0.6f));
    if (moment == ARRIVES) ChangeRank(rank);
    if (moment != LANDS) return;
    OBJ_Particle->SetActive(true);
    StartRoutine(Co_GlowFx(0, 0.5f));
}

Routine CoffeeCaveCell::Co_GlowFx(float alpha, float time) {
    const float before = IMG_glow->color.a;
    for (float part = 0; part < 1;) {
        part = std::min(1.0f, part + float(Time::delta) / time);
        IMG_glow->SetAlpha(Lerp(before, alpha, part));
        co_await NextFrame();
    }
}

void CoffeeCaveCell::OnButtonEvent(Button& button) {
    if (BTN_present == &button && !item_ids.empty()) ShowPrize();
}

void CoffeeCaveCell::ShowPrize() {
    static constexpr float ICON_WIDTH = 65, MARGINS = 25, HEIGHT = 56;
    m_animator->gameObject->SetActive(true);
    const auto items = ItemIdsData::ParseItemIDs(item_ids);
    if (rewardList.empty()) rewardList.push_back(IMG_present);
    while (rewardList.size() < items.size())
        rewardList.push_back(
            GameObject::Clone(*IMG_present->gameObject, RT_presnet_layout->transform)->GetComponent<Image>());
    for (size_t i = 0; i < rewardList.size(); ++i) {
        rewardList[i]->gameObject->SetActive(i < items.size());
        if (i >= items.size()) continue;
        rewardList[i]->sprite = items[i].GetSpriteImage(true);
        rewardList[i]->gameObject->GetComponentInChildren<Label>()->SetText(Text::Format("x{0}", items[i].item_count));
    }
    RT_presnet_base->SetSizeDelta({float(items.size()) * ICON_WIDTH + MARGINS, HEIGHT});
    m_animator->Play("show");
}
