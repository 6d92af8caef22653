/*
 * Lists what the player owns for JSON, reads the platform's two cash amounts by hand and finds the
 * present number of hearts.
 */
#include "data/model/records/UserAttr.h"

#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/HeartSimulator.h"

static const ReplyKey USER_ATTR("user_attr", &QorServerModel::user_attr);

void ServerDatas::UserAttr::Describe(Fields& field) {
    FIELDS(field, coin, cash, heart, heart_last_changed, level, exp, win, lose, tie, pay_count, pay_total, last_paid,
           updated, star, tz);
    field("parlo_cash_buy", parlo_cash_buy, Fields::ONLY_CACHED);
    field("parlo_cash_free", parlo_cash_free, Fields::ONLY_CACHED);
}

// A missing key keeps the old amount: a JSON with just parlo_cash_buy leaves parlo_cash_free as it
// was.
void ServerDatas::UserAttr::DecodeFromCustomData(const Json& json) {
    if (json.Has("parlo_cash_buy")) parlo_cash_buy = json["parlo_cash_buy"].AsInt();
    if (json.Has("parlo_cash_free")) parlo_cash_free = json["parlo_cash_free"].AsInt();
}

// The field heart holds as of heart_last_changed, so the simulator is asked instead; 0 while there
// is none.
int ServerDatas::UserAttr::GetHeart() {
    const auto& hearts = ServerModel::Instance().heartSimulator;
    return hearts ? hearts->HeartCount() : 0;
}
