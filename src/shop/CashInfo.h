#pragma once

#include <functional>

#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

class Button;

// The balloon in which a cash shop tells bought coins from free ones.
namespace CashInfo {

inline constexpr float BALLOON_SECONDS = 2.5f;

bool IsRequired();  // by the law of the player's country

// The server's last word, less what has been spent of it since. Free coins are spent first.
int BoughtCoins();

// With `fill` it fetches the player's coins, has them written and fades in. After the delay it fades out.
Routine Co_ShowBalloon(Ref<Button> balloon, std::function<void()> fill, float delay);

}  // namespace CashInfo
