#include "events/coffee_cave/PopupCoffeeCaveUseCash.h"

#include <algorithm>
#include <vector>

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/races/CoffeeInfo.h"
#include "data/statics/Statics.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/SimplePopup.h"

using EventHelper::CoffeeCave;
using ProjectExtensions::Locale;

POPUP(PopupCoffeeCaveUseCash, "Event/CoffeeCave", PopupAttribute::NO_BARS);

void PopupCoffeeCaveUseCash::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_icon, TXT_title, TXT_content, TXT_cash, BTN_useCash, BTN_close);
}

void PopupCoffeeCaveUseCash::PrevOpen() {
    QorPopup::PrevOpen();
    _race_id = GetParam<int>(EParam::raceId);
    _type = GetParam<EType>(EParam::type);
    _isWashType = _type == EType::buy_wash;
    TXT_title->SetText(Locale(_isWashType ? "POPUP_COFFEE_WASH_TITLE" : "POPUP_COFFEE_BUY_BEAN_TITLE"));
    TXT_content->SetText(Locale(_isWashType ? "POPUP_COFFEE_WASH_CONTENT" : "POPUP_COFFEE_BUY_BEAN_CONTENT"));
    FinalButton::Declare(*BTN_useCash, [this] { Buy(); });
    const auto price = FindPrice();
    BTN_useCash->gameObject->SetActive(bool(price));
    if (!price) return;
    _cash = ExtensionMethod::IntValue(price->reward);
    TXT_cash->SetText(Text::Format("{0:#,###}", _cash));
    if (const auto icon = BundleAsset<Sprite>("coffee", price->resource)) IMG_icon->sprite = icon;
}

// A wash costs the more, the longer it would still take.
std::shared_ptr<ServerStatics::CoffeeCave> PopupCoffeeCaveUseCash::FindPrice() const {
    std::vector<std::shared_ptr<ServerStatics::CoffeeCave>> prices;
    for (const auto& [id, row] : Statics::Instance().coffee_cave)
        if (row->MyType() == (_isWashType ? EType::buy_wash : EType::buy_bean)) prices.push_back(row);
    if (prices.empty()) return nullptr;
    std::ranges::stable_sort(prices, {}, [](const auto& row) { return row->condition; });
    const double minutes = CoffeeCave::TimeToWash(_race_id).TotalMinutes();
    const auto suits = [&](const auto& row) { return !_isWashType || row->condition > minutes; };
    const auto price = std::ranges::find_if(prices, suits);
    return price == prices.end() ? prices.front() : *price;
}

void PopupCoffeeCaveUseCash::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button && !IsAnimating()) Close();
}

void PopupCoffeeCaveUseCash::Buy() {
    const auto recharge = WhileThere(*this, [this] {
        SetParam(EParam::noCash, true);
        Close();
    });
    if (ServerModel::Instance().user_attr->cash < _cash)
        return SimplePopup::Alert_WithExit("POPUP_TEXT_NOT_ENOUGH_POPUP_TITLE", recharge, {},
                                           "POPUP_TEXT_NOT_ENOUGH_POPUP_RECHARGE", true);

    ServerModel::Instance().coffee = nullptr;
    const auto addCalls = [this](Json& calls) {
        Server& server = Server::Instance();
        const auto call = _isWashType ? server.coffee_wash({}, _race_id, true, true)
                                      : server.coffee_makeCoffee({}, _race_id, std::string(NameOf(_type)), true, true);
        calls.Add(call);
    };
    const auto onAnswered = SimpleLoading::ShowUntil(WhileThere(*this, [this](bool isSuccess) {
        // The race may have ended meanwhile: then nothing was bought.
        const auto coffee = ServerModel::Instance().coffee;
        const bool hasIt =
            _isWashType ? CoffeeCave::CleanCups(_race_id) > 0 : coffee && CoffeeCave::CoffeeOf(coffee->id);
        SetParam(EParam::callback, isSuccess && hasIt);
        Close();
    }));
    CoffeeCave::It().Send(_race_id, addCalls, onAnswered);
}
