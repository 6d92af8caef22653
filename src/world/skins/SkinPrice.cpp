/*
 * Splits a skin's price and event columns at the colons.
 */
#include "world/skins/SkinPrice.h"

#include "core/ExtensionMethod.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/values/Text.h"

SkinPrice::SkinPrice(const ServerStatics::WorldStructureSkinV2& skin) {
    using ExtensionMethod::IntValue;
    const auto parts = Text::Split(skin.price, ':');
    // "1:0:200" yields "200", and "30" yields itself.
    amountText = parts.size() >= 3 ? parts[2] : parts[0];
    amount = IntValue(amountText);
    // A leading 0 makes it free whatever the amount, so "0:0:200" is free.
    isFree = amount == 0 || IntValue(parts[0]) == 0;

    if (ExtensionMethod::IsNullOrEmpty(skin.event_check)) return;
    const auto check = Text::Split(skin.event_check, ':');
    event = EEventIds::ID(check.size() >= 2 ? IntValue(check[1]) : 0);
}
