#include "shop/CashInfo.h"

#include <algorithm>

#include "account/QorVXP.h"
#include "core/NetworkHelper.h"
#include "core/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "engine/interface/Button.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/motion/Tween.h"
#include "engine/values/Text.h"
#include "server/PopupNetworkUnavailable.h"
#include "server/Server.h"
#include "ui/popup/PopupManager.h"

bool CashInfo::IsRequired() {
    const std::string listed = ExtensionMethod::Get(Statics::Instance().systems, ESystem::CASH_INFO_ENABLE_COUNTRY, "");
    const std::string country = QorVXP::VX_COUNTRY_ISO();
    return !country.empty() && std::ranges::count(Text::Split(Text::Replace(listed, "|", ","), ','), country) > 0;
}

int CashInfo::BoughtCoins() {
    const auto& goods = ServerModel::Instance().user_attr;
    return goods ? std::min(goods->parlo_cash_buy, goods->cash) : 0;
}

Routine CashInfo::Co_ShowBalloon(Ref<Button> balloon, std::function<void()> fill, float delay) {
    constexpr float FADE_SECONDS = 0.25f;
    const auto group = balloon->GetComponent<CanvasGroup>();
    if (fill && !NetworkHelper::IsOnline()) {
        PopupManager::Instance().Show<PopupNetworkUnavailable>();
    } else if (fill) {
        WaitForSignal answered;
        Server::Instance().userAttr([answered](bool) mutable { answered.Signal(); }, false);
        co_await answered.Wait();
        fill();
        balloon->gameObject->SetActive(true);
        Tween::Kill(*group);
        Tween::Fade(*group, 1, FADE_SECONDS).Ease(EEase::LINEAR);
    }
    if (delay > 0) co_await Seconds(delay);
    Tween::Kill(*group);
    Tween::Fade(*group, 0, FADE_SECONDS).Ease(EEase::LINEAR).OnComplete([group] {
        group->gameObject->SetActive(false);
    });
}
