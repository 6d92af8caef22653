#include "shop/CashInfo.h"

#include <algorithm>

#include "account/QorVXP.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/Setting.h"
#include "engine/values/Text.h"

// The countries that ask for a notice about coins
static constexpr Setting CASH_INFO_ENABLE_COUNTRY{"cash_info_enable_country", ""};

bool CashInfo::IsRequired() {
    const std::string listed = CASH_INFO_ENABLE_COUNTRY();
    const std::string country = QorVXP::VX_COUNTRY_ISO();
    return !country.empty() && std::ranges::count(Text::Split(Text::Replace(listed, "|", ","), ','), country) > 0;
}

int CashInfo::BoughtCoins() {
    const auto& goods = ServerModel::Instance().user_attr;
    return goods ? std::min(goods->parlo_cash_buy, goods->cash) : 0;
}
