/*
 * Shows one reward of the gauge: a gift picture and, in its bubble, an icon with a count for each
 * item. SetRewardItems fills it and may be called again; Place sets where it stands, how large it
 * is and whether it is marked.
 */
#include "events/mission_event/MissionEventRewardIcon.h"

#include "assets/loaders/BundleAsset.h"
#include "data/ItemIdsData.h"
#include "data/statics/Statics.h"
#include "data/statics/world/EventMission.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(MissionEventRewardIcon);

void MissionEventRewardIcon::Describe(Fields& field) {
    FIELDS(field, _rewardImg, _rewardIcon, _layout, OBJ_mark, OBJ_body);
}

void MissionEventRewardIcon::SetRewardItems(const std::string& item_ids, const std::string& bundlePath,
                                            bool isFinalReward) {
    // The exchange empties the list first; the icon of the first item isn't in it and survives for
    // reuse.
    for (const auto& copy : std::exchange(_copies, {})) GameObject::Destroy(copy);
    _rewardImg->sprite = BundleAsset<Sprite>(bundlePath, isFinalReward ? "icon_reward_allclear" : "icon_reward");

    const auto mission = Statics::Instance().event_mission.Get(item_ids);
    int index = 0;
    for (const ItemIdsData& item : ItemIdsData::ParseItemIDs(item_ids)) {
        const auto icon = AddItem(index++);
        // Both are needed: the entry is no item, and the whole text is the id of a mission. Then
        // the mission's own icon is shown, without a count.
        const bool isMission = item.IsNull() && mission;
        icon->GetComponent<Image>()->sprite =
            isMission ? BundleAsset<Sprite>(bundlePath, mission->icon) : item.GetSpriteImage(true);
        icon->GetComponentInChildren<Label>(true)->SetText(isMission ? ""
                                                                     : item.GetCountName("ITEM_COUNT_NAME", "{0}m"));
    }
}

Ref<GameObject> MissionEventRewardIcon::AddItem(int index) {
    // Only clones are kept for the next clean-up.
    return index == 0 ? _rewardIcon : _copies.emplace_back(GameObject::Clone(*_rewardIcon, _layout->transform));
}

void MissionEventRewardIcon::Place(float x, float scale, bool isMarked) {
    GetComponent<RectTransform>()->SetAnchoredPosition({x, 0});
    OBJ_body->transform->SetLocalScale({scale, scale, 1});
    OBJ_mark->SetActive(isMarked);
}

void MissionEventRewardIcon::OnClickBubble() { GetComponent<Animator>()->Play("bubble", 0); }
