#include "events/quillon/PopupQuillonQuestRefresh.h"

#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/world/Bookmark.h"
#include "device/AnalyticsManager.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "events/quillon/Quillon.h"
#include "shop/PopupCashShopV2.h"
#include "stage/popups/PopupInGameStart.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"
#include "world/hud/bookmarks/UIBookmarkBase.h"

POPUP(PopupQuillonQuestRefresh, "Event/Quillon", PopupAttribute::NO_BARS);

using EventHelper::Quillon;

void PopupQuillonQuestRefresh::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_buy, TXT_price);
}

void PopupQuillonQuestRefresh::PrevOpen() {
    QorPopup::PrevOpen();
    price = Quillon::Price();
    TXT_price->SetText(Text::From(price));
    FinalButton::Declare(*BTN_buy, [this] { Buy(); });
}

void PopupQuillonQuestRefresh::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) Close();
}

// The server takes the cash along with the new quest.
void PopupQuillonQuestRefresh::Buy() {
    if (ServerModel::Instance().user_attr->cash < price) return OpenCashShopPopup();
    const auto before = PopupManager::Instance().GetPopup<PopupInGameStart>();
    if (const auto bookmark = before ? before->FindBookmark(ServerStatics::EBookmarkID::QUILLON) : nullptr)
        bookmark->StartRoutine(Quillon::It().RefreshQuest(Quillon::METHOD_CASH, {}));
    Close();
}

void PopupQuillonQuestRefresh::OpenCashShopPopup() {
    AnalyticsManager::GoodsShop(AnalyticsManager::Path::No_CASH);
    PopupCashShopV2::OpenPopup(true, {}, {}, nullptr);
}
