#pragma once

#include <string>

// Where the settings send a player who needs help, or wants to know what is kept about them.
namespace SupportPages {

bool HasCustomerService();   // the maker's own; else the publishing platform takes questions
void OpenCustomerService();  // a form, with the player's id, device and version filled in
void OpenHelp();             // the platform's form, once the player allows it the storage for attachments

std::string PrivacyRequestAddress();  // names the player, scrambled as the calls to the game server are

}  // namespace SupportPages
