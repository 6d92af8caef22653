#include "events/tube/PopupEveryoneTubeCash.h"

#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "device/AnalyticsManager.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "events/tube/EveryoneTube.h"
#include "events/tube/TubePause.h"
#include "server/ServerFailure.h"
#include "shop/PopupCashShopV2.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/PopupAttribute.h"

using EventHelper::EveryoneTube;

POPUP(PopupEveryoneTubeCash, "Event/EveryoneTube", PopupAttribute::TOP_BAR);

void PopupEveryoneTubeCash::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_confirm, TXT_confirm);
}

void PopupEveryoneTubeCash::PrevOpen() {
    QorPopup::PrevOpen();
    FinalButton::Declare(*BTN_confirm, [this] { OnConfirm(); });
    StartRoutine(Co_Price());
    RaiseCounters({ECounter::Heart});
    RaiseCounters({ECounter::Cash}, 1, true);
}

Routine PopupEveryoneTubeCash::Co_Price() {
    const TubePause pause = TubePause::Get();
    for (int elapsed = 0; (elapsed = TubePause::SecondsSince()) < pause.seconds;) {
        _currentCashAmount = pause.PriceAfter(elapsed);
        TXT_confirm->SetText(Text::From(_currentCashAmount));
        co_await Seconds(1);
    }
    co_await Until([this] { return !IsAnimating() && !SimpleLoading::IsShowing(); });
    Close();
}

void PopupEveryoneTubeCash::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (IsClosed() || SimpleLoading::IsShowing()) return;
    if (BTN_close == &button) Close();
}

void PopupEveryoneTubeCash::OnConfirm() {
    if (ServerModel::Instance().user_attr->cash < _currentCashAmount) {
        AnalyticsManager::GoodsShop(AnalyticsManager::Path::No_CASH);
        return PopupCashShopV2::OpenPopup(true, {}, {}, nullptr);
    }
    EveryoneTube::PrepareRun([this] { Pay(); });
}

// What was spent counts once it is paid, and a run that nobody has paid for is no run. When the season has ended
// meanwhile, the server takes nothing and knows of none.
void PopupEveryoneTubeCash::Pay() {
    EveryoneTubeManager& run = EveryoneTubeManager::it();
    const int price = _currentCashAmount;
    const bool isLimitReset = run.ResetRequiredByUsedCashAmount(price);
    Json calls = Json::Array();
    if (isLimitReset) EveryoneTubeManager::RequestResetItemLimit(calls);
    const auto onAnswered = [self = Ref(this), price, isLimitReset](bool isAnswered) {
        const bool isPaid = isAnswered && EveryoneTube::It().IsActive();
        EveryoneTubeManager& run = EveryoneTubeManager::it();
        if (isPaid) run.UpdateUsedCashAmount(price);
        if (isPaid && isLimitReset) run.ResetAcquiredItemData();
        if (!isPaid || !self) run.Clear(true);
        if (!isAnswered) ServerFailure::Alert();
        else if (!isPaid) EveryoneTube::TellSeasonIsOver();
        if (!self) return;
        self->SetParam("game_start", isPaid);
        self->Close();
    };
    EveryoneTube::RequestRun(EveryoneTube::It().GetRaceID(), "cash", onAnswered, calls);
}
