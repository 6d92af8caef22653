#include "payment/BoughtGoods.h"

#include "core/ExtensionMethod.h"
#include "core/ResourceName.h"
#include "data/statics/shop/ItemPackage.h"
#include "data/statics/shop/Payment.h"
#include "engine/objects/Scene.h"
#include "engine/values/Text.h"
#include "server/UnseenRewards.h"

static constexpr const char* SOURCE = "purchase";

std::string BoughtGoods::Of(const ServerStatics::Payment& payment) {
    std::vector<std::string> goods;
    const int coins = payment.count + payment.count_bonus + payment.dc_count;
    if (coins > 0) goods.push_back(Text::Format("1:0:{0}", coins));
    const auto package = ServerStatics::ItemPackage::GetItemPackageById(payment.item_package_id);
    if (package && !ExtensionMethod::IsNullOrEmpty(package->item_ids)) goods.push_back(package->item_ids);
    return Text::Join(goods, ",");
}

// The title fetches the player's flags, and has none to add to meanwhile. It tells of the order in its next step.
void BoughtGoods::NoteDelivery(const ServerStatics::Payment& payment) {
    if (Scene::Active().Name() != ResourceName::SCENE_TITLE) UnseenRewards::Add(SOURCE, Of(payment));
}

void BoughtGoods::See() { UnseenRewards::Of(SOURCE).receipt(); }
