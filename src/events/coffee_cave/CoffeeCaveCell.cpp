#include "events/coffee_cave/CoffeeCaveCell.h"

#include "assets/loaders/BundleAsset.h"
#include "data/ItemIdsData.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

COMPONENT(CoffeeCaveCell);

void CoffeeCaveCell::Describe(Fields& field) {
    RaceRow::Describe(field);
    FIELDS(field, BTN_present, m_animator, RT_presnet_base, RT_presnet_layout, IMG_present);
}

void CoffeeCaveCell::Reset(int rank, const ServerDatas::GroupMember* member, bool isMine) {
    RaceRow::Reset(rank, member, isMine);
    m_animator->gameObject->SetActive(false);
    if (!m_animator->states) m_animator->states = BundleAsset<AnimatorStates>("coffee", "rewardinfo");
    item_ids = EventHelper::CoffeeCave::It().PrizeOf(rank);
    BTN_present->gameObject->SetActive(!item_ids.empty());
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
        rewardList[i]->gameObject->GetComponentInChildren<Label>()->SetText(items[i].GetCountName());
    }
    RT_presnet_base->SetSizeDelta({float(items.size()) * ICON_WIDTH + MARGINS, HEIGHT});
    m_animator->Play("show");
}
