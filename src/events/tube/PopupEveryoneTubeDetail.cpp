#include "events/tube/PopupEveryoneTubeDetail.h"

#include "app/PopupWebView.h"
#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/statics/Setting.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/tube/EveryoneTube.h"
#include "locale/ProjectExtensions.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupAttribute.h"

using ExtensionMethod::IsNullOrEmpty;
using ProjectExtensions::Locale;

POPUP(PopupEveryoneTubeDetail, "Event/EveryoneTube");

void PopupEveryoneTubeDetail::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_show_profile, BTN_close, BTN_confirm, BTN_show_profile, BTN_blog, BTN_t1, BTN_t2, BTN_t3, BTN_t4,
           BTN_t5, TXT_blog, TXT_bubble, RT_tier_table, RT_tier_box, RT_bubble);
}

static constexpr Setting TUBE_BLOG_URL{"tube_blog_url", ""};  // the page about the tube

std::string PopupEveryoneTubeDetail::BlogUrl() { return TUBE_BLOG_URL(); }

void PopupEveryoneTubeDetail::PrevOpen() {
    QorPopup::PrevOpen();
    TXT_blog->SetText(Locale("POPUP_EVERYONETUBE_DETAIL_SEE_DETAIL"));
    _myName.Show(IMG_show_profile);
    BTN_blog->gameObject->SetActive(!TXT_blog->GetText().empty() && !IsNullOrEmpty(BlogUrl()));

    RT_tier_table->SetAnchoredPosition({25, 2000});
    RT_bubble->gameObject->SetActive(false);
    int number = 0;
    for (const auto& tier : {BTN_t1, BTN_t2, BTN_t3, BTN_t4, BTN_t5})
        tier->GetComponent<Image>()->sprite = BundleAsset<Sprite>("tube_common", Text::Format("t_{0}", ++number));
    MarkTier();
}

// Out of sight while the player has none.
void PopupEveryoneTubeDetail::MarkTier() {
    const auto& entry = ServerModel::Instance().tube_info;
    const bool hasTier = entry && !IsNullOrEmpty(entry->tier);
    const float height = hasTier ? -85.0f * float(ExtensionMethod::IntValue(entry->tier)) - 37 : 300;
    RT_tier_box->SetAnchoredPosition({0, height});
    RT_tier_box->gameObject->SetActive(hasTier);
}

void PopupEveryoneTubeDetail::PostOpen() {
    QorPopup::PostOpen();
    Tween::MoveAnchored(*RT_tier_table, {25, 1}, 1).Ease(EEase::OUT_BOUNCE);
}

void PopupEveryoneTubeDetail::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (SimpleLoading::IsShowing()) return;
    int number = 0;
    for (const auto& tier : {BTN_t1, BTN_t2, BTN_t3, BTN_t4, BTN_t5})
        if (++number; tier == &button) ShowBubble(button, number);
    if (BTN_close == &button || BTN_confirm == &button) Close();
    if (BTN_blog == &button && !IsNullOrEmpty(BlogUrl())) PopupWebView::OpenPopup(BlogUrl(), false, {});
    if (BTN_show_profile == &button) {
        auto& event = EventHelper::EveryoneTube::It();
        _myName.Change(event, event.GetRaceID());
    }
}

void PopupEveryoneTubeDetail::ShowBubble(Button& tier, int number) {
    RT_bubble->transform->SetParent(RT_tier_table->transform);  // above all of its names
    RT_bubble->transform->SetPosition(tier.transform->Position());
    RT_bubble->gameObject->SetActive(true);
    RT_bubble->GetComponent<Animator>()->Play("show");
    TXT_bubble->SetText(Locale("TUBE_DETAIL_TIER_" + Text::From(number)));
}
