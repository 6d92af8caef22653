/*
 * Turns one table of parameters into what the popup shows: reward icons, a card, the tube pictures
 * and the titles. SetParams is the way in and fixes the order, because its later steps work on
 * what the earlier ones left in rewardList. Values made of several parts are strings with commas,
 * which PartsOf cuts up. Icons enter the upper row through AddIcon, and ArrangeRows spreads them
 * once their number is final. Labels, card and tube pictures are reused from page to page, so
 * their setters overwrite them.
 */
#include <algorithm>

#include "assets/UrlImage.h"
#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "engine/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "events/quillon/Quillon.h"
#include "events/rewards/PopupAngelReward.h"
#include "locale/ProjectExtensions.h"
#include "ui/rewards/AllClearRewardIcon.h"
#include "ui/rewards/RewardShow.h"

// Builds a page of the popup from its table of parameters

static bool IsRewardBundleListed(const std::string& id) {
    const bool isListed = !AssetbundleUrlExtension::GetPath(id).empty();
    if (!isListed) Log::Error("Custom Assetbundle is Null : " + id);
    return isListed;
}

void PopupAngelReward::SetParams() {
    // The list is emptied before the old icons are destroyed, so the steps below start from
    // nothing and the rows count this page's icons alone.
    for (const auto& icon : std::exchange(rewardList, {})) GameObject::Destroy(Ref(icon->gameObject));
    AddMainReward();
    if (_page.Has(EParam::E_TUBE_REWARD)) SetTube();
    if (_page.Has(EParam::COMMON_BUNDLE_REWARD)) AddBundleReward();
    // Size and counters apply to the icons that exist by now. Badges and batteries are added
    // further down, so neither step reaches them.
    if (_page.Has(EParam::V_CUSTOM_REWARD_SIZE))
        for (const auto& icon : rewardList) icon->SetIconSize(_page.Get<Vector2>(EParam::V_CUSTOM_REWARD_SIZE));
    if (_page.Get<bool>(EParam::B_UPDATE_FROM_SERVER_DATA))
        for (const auto& icon : rewardList) RewardShow::HoldBackCounter(*this, icon->rewardData());
    if (_page.Has(EParam::S_REWARD_BADGE)) AddBadge();
    if (_page.Has(EParam::S_REWARD_BATTERY)) AddBatteries();
    SetTitles();
    ArrangeRows();
}

std::vector<std::string> PopupAngelReward::PartsOf(EParam key, size_t leastCount) const {
    auto parts = Text::Split(_page.Get<std::string>(key), ',');
    // Pads with empty strings but cuts nothing off: "a,b" with a leastCount of 4 becomes "a", "b",
    // "", "". Callers can therefore index up to leastCount - 1 without checking.
    parts.resize(std::max(parts.size(), leastCount));
    return parts;
}

void PopupAngelReward::Raise(GameObject& part) const {
    const auto canvas = part.GetComponent<Canvas>();
    // A part without a Canvas keeps its place. With one it gets an order of its own: in a popup at
    // 100 it is drawn at 115.
    if (!canvas) return;
    canvas->overridesSorting = true;
    canvas->SetSortingLayer(sortingLayerName());
    canvas->sortingOrder = sortingOrder() + CONTENT_ORDER;
}

// Icons

AllClearRewardIcon& PopupAngelReward::AddIcon() {
    const auto copy = GameObject::Clone(*_rewardIcon->gameObject, RT_Reward_Group1->transform);
    // The reference is to the icon itself, not to its entry in rewardList, so it stays valid when
    // the list grows.
    return *rewardList.emplace_back(copy->GetComponent<AllClearRewardIcon>());
}

// A page has one of these four.
void PopupAngelReward::AddMainReward() {
    constexpr int NAME_SIZE = 30;
    // The first key found wins: a table with both item ids and a card shows the items.
    if (_page.Has(EParam::S_REWARD_ITEM_IDS)) {
        for (const ItemIdsData& reward : RewardShow::InOrder(_page.Get<std::string>(EParam::S_REWARD_ITEM_IDS)))
            AddIcon().SetIcon(reward.ToString());
    } else if (_page.Has(EParam::S_REWARD_SPRITE_DIRECT)) {
        for (const auto& [sprite, name] :
             _page.Get<std::vector<DirectSpriteParamInfo>>(EParam::S_REWARD_SPRITE_DIRECT)) {
            AllClearRewardIcon& icon = AddIcon();
            icon.SetIcon(name, sprite);
            // V_CUSTOM_REWARD_SIZE, applied later in SetParams, replaces this size.
            if (sprite) icon.SetIconSize(sprite->Size());
            icon.SetTextSize(NAME_SIZE);
        }
    } else if (_page.Has(EParam::S_REWARD_CARD_IMAGE)) {
        SetCardFromBundle();
    } else if (_page.Has(EParam::S_REWARD_CARD_WEB_IMAGE)) {
        SetCardFromWeb();
    }
}

void PopupAngelReward::AddBundleReward() {
    const auto parts = PartsOf(EParam::COMMON_BUNDLE_REWARD, 3);
    AllClearRewardIcon& icon = AddIcon();
    icon.SetIcon(parts[1], WorldMapAssetBundleManager::GetObject<Sprite>(parts[0], parts[2]));
    // F_REWARD_DST_SIZE counts only together with a position; if it is missing, the scale is 0.5.
    if (_page.Has(EParam::V_REWARD_DST_POS))
        icon.SetDestination(_page.Get<Vector3>(EParam::V_REWARD_DST_POS),
                            _page.Get(EParam::F_REWARD_DST_SIZE, DESTINATION_SCALE));
}

void PopupAngelReward::AddBadge() {
    const auto parts = PartsOf(EParam::S_REWARD_BADGE, 3);
    const int event = ExtensionMethod::IntValue(parts[1]), tier = ExtensionMethod::IntValue(parts[2]);
    AddIcon().SetIcon(ProjectExtensions::Locale(parts[0]), EventHelper::EventBase::GetBadgeSprite(event, tier, true));
}

void PopupAngelReward::AddBatteries() {
    const auto battery = EventHelper::Quillon::It().BatteryDestPosition;
    for (const std::string& entry : PartsOf(EParam::S_REWARD_BATTERY, 0)) {
        // "gauge_3" gives "3" and so the sprite "battery_gauge_3". Without an underscore, find
        // returns npos, npos + 1 wraps round to 0, and the whole entry is read as the number.
        const std::string level = Text::From(ExtensionMethod::IntValue(entry.substr(entry.find('_') + 1)));
        AllClearRewardIcon& icon = AddIcon();
        icon.SetIcon(Text::Replace(ProjectExtensions::Locale("QUILLON_BATTERY_REWARD"), "[count]", level),
                     ItemIdsData::GetSprite_SpecialReward("battery_gauge_" + level));
        icon.SetDestination(battery ? battery->Position() : Vector3(), DESTINATION_SCALE);
    }
}

// Four stand as two and two; of more, three stand in the upper row.
void PopupAngelReward::ArrangeRows() {
    // 3 icons fill one row, 5 give 3 and 2, 7 give 3 and 4. AddIcon has put them all in the upper
    // row, so just those from this index on have to move.
    const size_t upper = rewardList.size() == 4 ? 2 : 3;
    RT_Reward_Group1->gameObject->SetActive(!rewardList.empty());
    RT_Reward_Group2->gameObject->SetActive(rewardList.size() > upper);
    for (size_t index = upper; index < rewardList.size(); ++index)
        rewardList[index]->transform->SetParent(RT_Reward_Group2->transform, Transform::EKeep::LOCAL);
}

// The card, the tiers and the titles

void PopupAngelReward::SetCard(const std::string& textKey) {
    Raise(*OBJ_reward_card);
    TXT_reward_card->SetText(ProjectExtensions::Locale(textKey));
}

void PopupAngelReward::SetCardFromBundle() {
    const auto parts = PartsOf(EParam::S_REWARD_CARD_IMAGE, 3);
    if (!IsRewardBundleListed(parts[0])) return;
    SetCard(parts[1]);
    const auto picture = BundleAsset<Sprite>(parts[0], parts[2]);
    if (!picture) return;
    // Both kinds of card share this image, so an earlier page may have tied it to an address
    // through SetUrlImage; that is dropped before the bundle's sprite goes in.
    ExtensionMethod::ForgetUrlImage(IMG_reward_skin);
    IMG_reward_skin->sprite = picture;
    IMG_reward_skin->GetRect().SetSize(picture->Size());
}

void PopupAngelReward::SetCardFromWeb() {
    // The address itself must not contain a comma, or the parts after it would shift.
    const auto parts = PartsOf(EParam::S_REWARD_CARD_WEB_IMAGE, 4);
    SetCard(parts[1]);
    IMG_reward_skin->GetRect().SetSize({ExtensionMethod::FloatValue(parts[2]), ExtensionMethod::FloatValue(parts[3])});
    ExtensionMethod::SetUrlImage(IMG_reward_skin, parts[0]);
}

void PopupAngelReward::SetTube() {
    const auto parts = PartsOf(EParam::E_TUBE_REWARD, 4);
    if (!IsRewardBundleListed(parts[0])) return;
    Raise(*OBJ_tube_reward);
    IMG_tube_origin->sprite = BundleAsset<Sprite>(parts[0], parts[1]);
    IMG_tube_next->sprite = BundleAsset<Sprite>(parts[0], parts[2]);
    IMG_arrow->sprite = BundleAsset<Sprite>(parts[0], "arrow");
    // A picture that didn't load is switched off instead of being drawn without a sprite, and
    // comes back on when a later page has one.
    for (const auto& image : {IMG_tube_origin, IMG_tube_next, IMG_arrow}) image->SetEnabled(bool(image->sprite));
}

void PopupAngelReward::SetTitles() {
    const std::pair<Ref<Label>, EParam> titles[] = {{TXT_Title, EParam::S_TITLE},
                                                    {TXT_SubTitle, EParam::S_SUB_TITLE},
                                                    {TXT_SubTitleContent, EParam::S_SUB_TITLE_CONTENT}};
    for (const auto& [label, key] : titles) {
        label->gameObject->SetActive(_page.Has(key));
        // A fade still running on the label would overwrite the alpha, so it is ended before the
        // label is made opaque again.
        Tween::Kill(*label);
        label->SetAlpha(1);
        if (_page.Has(key)) label->SetText(ProjectExtensions::Locale(_page.Get<std::string>(key)));
    }
    Raise(*TXT_SubTitle->gameObject);
}
