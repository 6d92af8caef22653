#pragma once

// What the law of some countries wants to be told of a player's coins.
namespace CashInfo {

bool IsRequired();  // in the player's country

// The server's last word, less what has been spent of it since. Free coins are spent first.
int BoughtCoins();

}  // namespace CashInfo
