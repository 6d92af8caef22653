/*
 * Lays out one line of friends as cards in a row. A card is cloned from the sample when its place
 * is first needed, and from then on it is filled again or hidden.
 */
#include "social/hearts/PrefabHeartCellGroup.h"

#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "social/hearts/PrefabHeartCell.h"

COMPONENT(PrefabHeartCellGroup);

void PrefabHeartCellGroup::Describe(Fields& field) { FIELDS(field, m_sampleCell, _cardCount); }

void PrefabHeartCellGroup::Reset(std::span<const std::shared_ptr<ServerDatas::Friend>> friendList,
                                 IFriendPicker& parent) {
    prefabCell.resize(size_t(_cardCount));
    for (size_t place = 0; place < prefabCell.size(); ++place) {
        Ref<PrefabHeartCell>& card = prefabCell[place];
        if (place >= friendList.size()) {
            if (card) card->gameObject->SetActive(false);
            continue;
        }
        if (!card) card = GameObject::Clone(*m_sampleCell->gameObject, transform)->GetComponent<PrefabHeartCell>();
        card->gameObject->SetActive(true);
        // Centres a full line on 0: six cards run from (0 - 2.5) * 162 = -405 to 405. A shorter
        // line keeps these places and leaves the right end empty.
        const float x = (float(place) - float(_cardCount - 1) / 2) * CARD_DISTANCE;
        card->GetComponent<RectTransform>()->SetAnchoredPosition({x, 0});
        card->SetInfo(friendList[place], parent);
    }
}
