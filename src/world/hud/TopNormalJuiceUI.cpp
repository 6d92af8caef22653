/*
 * Keeps the star counter current from two sources. MessageGoods makes it read the stars from the
 * player's row again; MessageUpdateCount brings a number of its own, shown as it stands, with a
 * sound and, if asked, the arrival motion.
 */
#include "world/hud/TopNormalJuiceUI.h"

#include "data/model/GoodsSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "sound/SoundManager.h"
#include "ui/QORBitmapFont.h"

COMPONENT(TopNormalJuiceUI);

void TopNormalJuiceUI::Describe(Fields& field) {
    TopCounterUI::Describe(field);
    FIELDS(field, _txtJuiceCount, _parent);
}

void TopNormalJuiceUI::Start() {
    MessageBroker::Subscribe<MessageGoods>(*this, [this](const auto&) { SetJuiceCount(); });
    MessageBroker::Subscribe<MessageUpdateCount>(*this, [this](const auto& message) { SetJuiceCount(message); });
    SetJuiceCount();
}

void TopNormalJuiceUI::SetJuiceCount() {
    const auto& goods = ServerModel::Instance().user_attr;
    // Without a player's row the counter shows 0.
    ShowCount(*_txtJuiceCount, *_parent, goods ? goods->star : 0, MARGINS, 0);
}

void TopNormalJuiceUI::SetJuiceCount(const MessageUpdateCount& message) {
    // The model isn't read here, so the next MessageGoods puts the model's number back.
    ShowCount(*_txtJuiceCount, *_parent, message.Count, MARGINS, 0);
    SoundManager::Instance().PlaySFX("UI_Star_Number");
    if (message.isPlayAnim) PlayArrival();
}
