#include "stage/popups/StagePurse.h"

#include "data/model/GoodsSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/model/clocks/InfinityHeartChecker.h"
#include "data/model/records/UserAttr.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

COMPONENT(StagePurse);

void StagePurse::Describe(Fields& field) { FIELDS(field, TXT_hearts, TXT_coins); }

void StagePurse::Start() {
    MessageBroker::Subscribe<MessageGoods>(*this, [this](const auto&) { ShowGoods(); });
    StartRoutine(Co_FollowClock());
}

// Endless hearts run out by themselves.
Routine StagePurse::Co_FollowClock() {
    for (;; co_await Seconds(1)) ShowGoods();
}

void StagePurse::ShowGoods() {
    const ServerModel& player = ServerModel::Instance();
    TXT_coins->SetText(Text::Format("{0:N0}", player.user_attr ? player.user_attr->cash : 0));
    if (player.heartSimulator)
        TXT_hearts->SetText(player.AreHeartsEndless() ? "∞" : Text::From(player.heartSimulator->HeartCount()));
}
