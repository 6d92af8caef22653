#include "events/taro/UIBookmarkTaro.h"

#include <cmath>

#include "assets/loaders/BundleAsset.h"
#include "data/TimeLeft.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/taro/Taro.h"
#include "ui/input/TouchUtil.h"
#include "ui/popup/PopupManager.h"

COMPONENT(UIBookmarkTaro);

using EventHelper::Taro;

void UIBookmarkTaro::Describe(Fields& field) {
    UIBookmarkBase::Describe(field);
    FIELDS(field, TXT_RemainTime, cardIcon);
}

void UIBookmarkTaro::StartBookmark(Ref<PopupInGameStart> popup, Ref<UIBookmark> column) {
    UIBookmarkBase::StartBookmark(popup, column);
    const auto rounds = Taro::It().Get(true, false);
    const Taro::CardID card = Taro::It().GetTodayCardID();
    remainTime = -1;
    if (rounds.empty() || card == Taro::CardID::None) return;
    e = std::make_shared<ServerStatics::PermanentEvent>(*rounds.front());
    endTimeUI = e->serverTimeLocalOrGmt().Date().AddDays(1);
    cardIcon->sprite = BundleAsset<Sprite>(Taro::FACTS.bundle, Text::Format("bookmark_id{0}", int(card)));
    remainTime = 0;
    UpdateBookmarkInfo();
}

void UIBookmarkTaro::UpdateBookmarkInfo() {
    if (!e || !gameObject->IsActive()) return;
    const TimeSpan left = endTimeUI - e->serverTimeLocalOrGmt();
    remainTime = int(std::floor(left.TotalSeconds()));
    if (remainTime >= 0) TXT_RemainTime->SetText(TimeLeft::OnBanner(left));
}

void UIBookmarkTaro::OnClickButton() {
    AnimateClick();
    if (!TouchUtil::IsTouching() && remainTime >= 0)
        PopupManager::Instance().StartRoutine(Taro::It().Co_ClickBanner(*e));
}
