#include "events/taro/UIBookmarkTaro.h"

#include "assets/loaders/BundleAsset.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/taro/Taro.h"
#include "ui/input/TouchUtil.h"
#include "ui/popup/PopupManager.h"

COMPONENT(UIBookmarkTaro);

using EventHelper::Taro;

EventHelper::EventBase& UIBookmarkTaro::Event() const { return Taro::It(); }

void UIBookmarkTaro::Describe(Fields& field) {
    RoundBookmark::Describe(field);
    FIELDS(field, cardIcon);
}

bool UIBookmarkTaro::Draw() {
    const Taro::CardID card = Taro::It().GetTodayCardID();
    if (card == Taro::CardID::None) return false;
    cardIcon->sprite = BundleAsset<Sprite>(Taro::FACTS.bundle, Text::Format("bookmark_id{0}", int(card)));
    endTimeUI = ServerDatas::CardTime::Today().AddDays(1);
    return true;
}

TimeSpan UIBookmarkTaro::LeftTime() const { return endTimeUI.Left(); }

void UIBookmarkTaro::OnClickButton() {
    AnimateClick();
    if (!TouchUtil::IsTouching() && remainTime >= 0)
        PopupManager::Instance().StartRoutine(Taro::It().Co_ClickBanner(*e));
}
