/*
 * Fills a short-lived panel with the contents of one reward box. Setup gives each item a slot with
 * picture and count, hides the slots left over and shortens the background to match.
 */
#include "events/levelup/PanelLevelUpBubble.h"

#include "core/GameConfig.h"
#include "core/platform/QORCommon.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(PanelLevelUpBubble);

void PanelLevelUpBubble::Describe(Fields& field) {
    FIELDS(field, IMG_background, IMG_reward1, IMG_reward2, IMG_reward3, TXT_reward1, TXT_reward2, TXT_reward3,
           RT_root);
}

void PanelLevelUpBubble::Awake() {
    if (QORCommon::IsNotchScreen())
        RT_root->SetAnchoredPosition(RT_root->AnchoredPosition() - Vector2(GameConfig::NOTCH_SCREEN_X_DELTA, 0));
}

void PanelLevelUpBubble::Setup(const std::vector<ItemIdsData>& items) {
    const struct {
        Ref<Image> icon;
        Ref<Label> count;
    } slots[] = {{IMG_reward1, TXT_reward1}, {IMG_reward2, TXT_reward2}, {IMG_reward3, TXT_reward3}};
    for (size_t i = 0; i < std::size(slots); ++i) {
        // Switched both ways, so a slot without an item is hidden before the loop skips it and
        // items is never read past its end.
        slots[i].icon->gameObject->SetActive(i < items.size());
        if (i >= items.size()) continue;
        slots[i].icon->sprite = items[i].GetSpriteImage(true);
        slots[i].count->SetText(items[i].GetCountName());
    }
    RectTransform& background = *IMG_background->GetComponent<RectTransform>();
    const float missing = float(std::size(slots)) - float(items.size());
    // Two items leave one slot empty and take 100 off the height, one item takes off 200. It is
    // taken from the present size, so Setup belongs to a bubble once.
    background.SetSize(background.Size() - Vector2(0, missing * sizeUnit));
}
