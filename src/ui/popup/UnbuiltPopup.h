#pragma once

#include <typeinfo>

// Popups that the game already leads to, but doesn't have yet. Showing one tells the player so with a toast, and its
// closed callback comes a frame later, without an answer.
//
//   inline const bool isPopupThanksUnbuilt = UnbuiltPopup::Add(typeid(PopupThanks));
namespace UnbuiltPopup {

bool Add(const std::type_info& popupType);
bool Has(const std::type_info& popupType);
void TellThePlayer();

}  // namespace UnbuiltPopup
