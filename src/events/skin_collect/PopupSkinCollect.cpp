/*
 * Runs the popup in which a feast's looks are collected, the same way for three feasts. PrevOpen
 * fetches the round and, if there is one, picks the tab of the player's town and starts the
 * countdown; ShowTab fills the table and starts the gauge, and the gauge's routine may end by
 * handing over the final look. The subclasses only answer questions: which event, which detail
 * popup, which gauge key. Without a round the popup still opens, but just to say that the feast is
 * over.
 */
#include "events/skin_collect/PopupSkinCollect.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "core/GameConfig.h"
#include "data/TimeLeft.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/Time.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/skin_collect/Christmas.h"
#include "events/skin_collect/Halloween.h"
#include "events/skin_collect/PopupSkinCollectDetail.h"
#include "events/skin_collect/SkinCollectTableView.h"
#include "events/skin_collect/Spring.h"
#include "locale/ProjectExtensions.h"
#include "locale/TextLocale.h"
#include "storage/Stored.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

POPUP(PopupSpring, "Event/Spring", PopupAttribute::NO_BARS);
POPUP(PopupChristmas, "Event/Christmas", PopupAttribute::NO_BARS);
POPUP(PopupHalloween, "Event/Halloween", PopupAttribute::NO_BARS);

using ProjectExtensions::Locale;

EventHelper::SkinCollect& PopupSpring::Event() const { return EventHelper::Spring::It(); }
EventHelper::SkinCollect& PopupChristmas::Event() const { return EventHelper::Christmas::It(); }
EventHelper::SkinCollect& PopupHalloween::Event() const { return EventHelper::Halloween::It(); }
// A type rather than an object, because PopupManager::Show gets it at a tap on the info button and
// the base class needn't know which popup that is.
const std::type_info& PopupSpring::Detail() const { return typeid(PopupSpringDetail); }
const std::type_info& PopupChristmas::Detail() const { return typeid(PopupChristmasDetail); }
const std::type_info& PopupHalloween::Detail() const { return typeid(PopupHalloweenDetail); }

void PopupSkinCollect::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_tab_s1_on, OBJ_tab_s2_on, BTN_info, BTN_close, BTN_tab_s1, BTN_tab_s2, TXT_remainTime, TXT_title,
           TXT_tab_s1_off, TXT_tab_s2_off, TXT_tab_s1_on, TXT_tab_s2_on, TXT_pumpkin_count, TXT_allclear, _tableView);
    // Without a gauge key these three are never named here, so code that touches them has to ask
    // GaugeKey() first, as ShowTab does.
    if (!GaugeKey().empty()) FIELDS(field, IMG_clear_gage_base, IMG_clear_gage_inner, RT_gage);
}

// Opening

// From the second year on many do: nobody shall collect in vain.
static bool OwnsAll(const EventHelper::SkinCollect& event) {
    // One missing look in either town is enough for false. A town without looks doesn't stand in
    // the way.
    for (const int town : {1, 2})
        for (const auto& skin : event.SkinsOf(town))
            if (!EventHelper::SkinCollect::HasSkin(*skin)) return false;
    return true;
}

void PopupSkinCollect::PrevOpen() {
    QorPopup::PrevOpen();
    const std::string texts = "POPUP_" + Event().Name();
    TXT_title->SetText(Locale(texts + "_TITLE"));
    for (const auto& [label, key] :
         {std::pair(TXT_tab_s1_off, "WORLD_NAME_1"), std::pair(TXT_tab_s1_on, "WORLD_NAME_1"),
          std::pair(TXT_tab_s2_off, "WORLD_NAME_2"), std::pair(TXT_tab_s2_on, "WORLD_NAME_2")})
        label->SetText(Locale(key));
    if (OwnsAll(Event())) {
        if (const auto rules = TXT_allclear->GetComponent<TextLocale>())
            rules->SetEnabled(false);  // else it writes its own again
        TXT_allclear->SetText(Locale("FEAST_OWNS_ALL"));
    } else if (!GaugeKey().empty()) TXT_allclear->SetText(Locale(texts + "_ALL_CLEAR"));

    // Null when there is no round to show. Then points, tabs and timer are left alone and
    // iniStatus stays as it was, which PostOpen looks at.
    e = Event().RoundToShow();
    if (!e) return;
    TXT_pumpkin_count->SetText(Text::Format("{0:N0}", Event().Point()));
    // Any world but world_1 opens the second tab.
    ShowTab(GameConfig::GetWorldInfo() == GameConfig::world_1 ? 1 : 2);
    _tableView->FixScroll();
    StartRoutine(Co_Timer());
}

void PopupSkinCollect::PostOpen() {
    QorPopup::PostOpen();
    // False after PrevOpen left early on a new popup, and also when the table's Init returned
    // false for the tab.
    if (iniStatus) _tableView->UnfixScroll();
    else TellThatItIsOver();
}

void PopupSkinCollect::TellThatItIsOver() {
    // The alert's answer comes later, so WhileThere ties the callback to this popup.
    SimplePopup::Alert(Locale("EVENT_DONE"), WhileThere(*this, [this] { Close(); }));
}

void PopupSkinCollect::ShowTab(int season) {
    BTN_tab_s1->gameObject->SetActive(season == 2);
    // A tab's button shows only while the other tab is open. Where LeadsToSecondTown() is false,
    // the first tab offers no way to the second.
    BTN_tab_s2->gameObject->SetActive(season == 1 && LeadsToSecondTown());
    OBJ_tab_s1_on->SetActive(season == 1);
    OBJ_tab_s2_on->SetActive(season == 2);
    iniStatus = _tableView->Init(Event(), season);
    // The routine of the tab before may still be filling. Two of them would set the size of the
    // same RT_gage in turns.
    _gauge.Stop();
    if (GaugeKey().empty()) return;
    const std::string town = season == 1 ? "cave" : "tamsin";
    IMG_clear_gage_base->sprite = BundleAsset<Sprite>(Event().ASSETBUNDLE_KEY(), "bg_gage_" + town);
    IMG_clear_gage_inner->sprite = BundleAsset<Sprite>(Event().ASSETBUNDLE_KEY(), "gage_" + town);
    // Empty until the routine sets a width, so the other town's width doesn't linger on a tab
    // without looks.
    RT_gage->SetSize({0, GAUGE_HEIGHT});
    if (iniStatus) _gauge = StartRoutine(Co_SetGage(season));
}

void PopupSkinCollect::OnButtonEvent(Button& inButton) {
    QorPopup::OnButtonEvent(inButton);
    if (BTN_close == &inButton) Close();
    else if (BTN_info == &inButton) PopupManager::Instance().Show(Detail(), {}, {});
    else if (BTN_tab_s1 == &inButton) ShowTab(1);
    else if (BTN_tab_s2 == &inButton) ShowTab(2);
}

// Time

Routine PopupSkinCollect::Co_Timer() {
    // Started only once e is set, so the lambda may read it without a check.
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "EVENT_POPUP_END_DATE_1", [this] { return e->GetLeftTime(); });
    TXT_remainTime->SetText(Locale("EVENT_DONE"));
    OnOver();
}

void PopupHalloween::OnOver() { StartRoutine(Co_AwaitBeingAlone()); }

Routine PopupHalloween::Co_AwaitBeingAlone() {
    // The alert must not come up over another popup, such as the detail one, so it waits until a
    // single popup is displayed.
    co_await Until([] { return PopupManager::Instance().displayedPopupCount() == 1; });
    TellThatItIsOver();
}

// The gauge. What is new since the player last saw it fills up before the player's eyes.

Routine PopupSkinCollect::Co_SetGage(int inSeason) {
    const int total = _tableView->GetTotalCellCount(), owned = _tableView->GetBuyedSkinCount();
    // Each town has its own count, as the season is part of the key: SPRING_2019_CLEAR_GAGE_1 and
    // SPRING_2019_CLEAR_GAGE_2.
    const PlayerValue<int, std::string> seen(GaugeKey() + "_" + Text::From(inSeason), EOnce::THE_DEVICES);
    // With 8 looks, 2 seen and 4 owned, the gauge goes from 140 to 280 of its 560. The clamp holds
    // it at 560 should a remembered count exceed the total.
    const auto widthOf = [total](int count) { return GAUGE_WIDTH * std::clamp(float(count) / float(total), 0.f, 1.f); };
    const float start = widthOf(seen.Get()), target = widthOf(owned);
    // Stored after the old count was read, and before the wait: whoever closes the popup during
    // the filling doesn't see the same growth again.
    seen.Set(owned);
    RT_gage->SetSize({start, GAUGE_HEIGHT});
    co_await Until([this] { return IsOpened(); });
    // In the example above it stands at 210 after 0.25 seconds. If nothing is new, or the count
    // has dropped, the loop is skipped and the target is set at once.
    for (float time = 0; start < target && time < SECONDS_TO_FILL; time += float(Time::delta)) {
        RT_gage->SetSize({start + (target - start) * time / SECONDS_TO_FILL, GAUGE_HEIGHT});
        co_await NextFrame();
    }
    RT_gage->SetSize({target, GAUGE_HEIGHT});
    // Looking at the other town's tab gives nothing. As this routine needs a gauge key, a feast
    // without one never gets here.
    if (inSeason == GameConfig::GetWorldInfo() && Event().IsFinalSkinDue(inSeason)) PresentFinalSkin(inSeason);
}

// It is the player's before anybody presents it.
void PopupSkinCollect::PresentFinalSkin(int inSeason) {
    using enum PopupAngelReward::EParam;
    const auto skin = Event().GetFinalSkin_TypeA(inSeason);
    // The order matters: a popup that was closed during the filling must not take the look. If
    // TakeSkin fails, nothing is logged or shown.
    if (IsClosed() || !Event().TakeSkin(*skin)) return;
    Event().LogReward(e->subevent_id, skin->id, true);
    const std::string card = Text::Format("{0},{1},img_reward_S{2}", Event().ASSETBUNDLE_KEY(), skin->name, inSeason);
    // The callback runs after this function has returned, so it carries its own copy of the round.
    // The story goes on even if this popup is gone by then; only closing it depends on self.
    PopupManager::Instance().Show<PopupAngelReward>(
        {{S_TITLE, Event().Name() + "_FINAL_REWARD_TITLE"}, {S_REWARD_CARD_IMAGE, card}},
        [self = Ref(this), event = &Event(), round = *e, skin](const Parameters&) {
            event->FinalRewardProcess(round, skin);
            if (self && !self->IsClosed()) self->Close();
        });
}
