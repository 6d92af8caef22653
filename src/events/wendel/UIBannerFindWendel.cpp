/*
 * Disables the banner whenever HoursBanner does, and also while ServerModel lists no Wendel
 * rewards.
 */
#include "events/wendel/UIBannerFindWendel.h"

#include "data/model/ServerModel.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(UIBannerFindWendel);

bool UIBannerFindWendel::IsBannerDisable() {
    return HoursBanner::IsBannerDisable() || ServerModel::Instance().wendel_reward_list.empty();
}
