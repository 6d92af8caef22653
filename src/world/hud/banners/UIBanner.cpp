/*
 * Manages the column of event banners on the world map and slides it in and out. Banners are
 * created by id, started and then handed to the inherited column, whose _entries hold them.
 * _isShowing remembers whether the column is out, so repeated calls to Show don't replay the
 * animation.
 */
#include "world/hud/banners/UIBanner.h"

#include "core/platform/QORCommon.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "world/hud/TopCoinUI.h"
#include "world/hud/TopHeartUI.h"

COMPONENT(UIBanner);

void UIBanner::Describe(Fields& field) {
    field("animation", m_animation);
    // These names differ from the members, so they are spelled out instead of using FIELDS.
    field("bannerPosList_Left", _leftSlots);
    field("bannerPosList_Right", _rightSlots);
}

Ref<UIBannerBase> UIBanner::Find(ServerStatics::EWorldBannerId reservationBanner) const {
    return FindEntry<UIBannerBase>([=](const UIBannerBase& banner) { return banner.BannerId == reservationBanner; });
}

void UIBanner::AddBanner(ServerStatics::EWorldBannerId inId) {
    if (Find(inId)) return;
    if (const auto banner = UIBannerBase::GetUIBanner(inId)) AddBanner(*banner);
}

void UIBanner::AddBanner(UIBannerBase& inBanner) {
    // Read before Add, which would make the list non-empty.
    const bool isFirst = _entries.empty();
    inBanner.StartBanner();
    Add(inBanner);
    if (isFirst && _isShowing) SlideIn();
}

void UIBanner::RemoveBanner(ServerStatics::EWorldBannerId inId) {
    if (const auto banner = Find(inId)) RemoveBanner(*banner);
}

void UIBanner::SetBanner(ServerStatics::EWorldBannerId id, bool isShown) {
    if (isShown) AddBanner(id);
    else RemoveBanner(id);
}

void UIBanner::RemoveBannerAll() {
    Stop();
    // The list is emptied before the first object is destroyed, so code that runs during
    // destruction finds no half-removed banners. Entries may already be null.
    for (const auto& banner : std::exchange(_entries, {}))
        if (banner) GameObject::Destroy(Ref<GameObject>(banner->gameObject));
}

static void ShowCounterBalloons(bool bShow) {
    MessageBroker::Publish(TopHeartUI::ShowEventBanner{bShow});
    MessageBroker::Publish(TopCoinUI::MessageEventBanner{bShow});
}

void UIBanner::Show() {
    ShowCounterBalloons(true);
    if (!std::exchange(_isShowing, true)) m_animation->Play(QORCommon::IsNotchScreen() ? "show_x" : "show");
}

// The column is where it belongs already, and its first banner would stand there at once.
void UIBanner::SlideIn() {
    m_animation->Play("hided");
    // Without this reset Show would take the column for visible and skip the slide.
    _isShowing = false;
    Show();
}

void UIBanner::Hide(bool immideately) {
    ShowCounterBalloons(false);
    const bool wasShowing = std::exchange(_isShowing, false);
    // The immediate form sets the hidden pose even when the column was hidden already; the
    // animated one needs a visible column.
    if (immideately) m_animation->Play("hided");
    else if (wasShowing) m_animation->Play(QORCommon::IsNotchScreen() ? "hide_x" : "hide");
}
