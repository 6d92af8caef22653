#pragma once

#include <string>

namespace ServerStatics {
struct Payment;
}

// What was bought with real money waits in UnseenRewards from its delivery until the player is told of it.
namespace BoughtGoods {

std::string Of(const ServerStatics::Payment& payment);  // its coins and its package: "1:0:550,3:3001:2"

void NoteDelivery(const ServerStatics::Payment& payment);
void See();  // all that was delivered; whatever tells of a purchase calls it once it has opened

}  // namespace BoughtGoods
