#pragma once

// Published when the player's coins, stars, hearts or items have changed, whoever has changed them. Whatever shows or
// sells some listens to this, and then asks what there is; it keeps no count of its own.
//
//   MessageBroker::Subscribe<MessageGoods>(*this, [this](const auto&) { ShowGoods(); });
struct MessageGoods {};
