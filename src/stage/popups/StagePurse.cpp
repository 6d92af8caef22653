#include "stage/popups/StagePurse.h"

#include "data/model/ServerModel.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/model/clocks/InfinityHeartChecker.h"
#include "data/model/records/UserAttr.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

COMPONENT(StagePurse);

void StagePurse::Describe(Fields& field) { FIELDS(field, TXT_hearts, TXT_coins); }

void StagePurse::Start() {
    ServerModel& player = ServerModel::Instance();
    ShowCoins();
    player.AddEventListener(*this, EEventListenerKey::user_attr);
    if (!player.heartSimulator) return;

    player.AddEventListener(*this, EEventListenerKey::item_set);  // endless hearts are an item
    ShowHearts();
    player.heartSimulator->heartCountObserable().Subscribe(*this, [this](int) { ShowHearts(); });
}

void StagePurse::ReceiveEvent(EEventListenerKey key) {
    key == EEventListenerKey::item_set ? ShowHearts() : ShowCoins();
}

void StagePurse::ShowHearts() {
    const ServerModel& player = ServerModel::Instance();
    TXT_hearts->SetText(player.AreHeartsEndless() ? "∞" : Text::From(player.heartSimulator->HeartCount()));
}

void StagePurse::ShowCoins() {
    const auto& owned = ServerModel::Instance().user_attr;
    TXT_coins->SetText(Text::Format("{0:N0}", owned ? owned->cash : 0));
}
