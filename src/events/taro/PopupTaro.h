#pragma once

#include <functional>
#include <string>

#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// The daily draw of a card.
// Not built: taro
class PopupTaro : public QorPopup {
public:
    std::function<void(const std::string& itemIds)> onAdvertiseCallback;  // while it waits to double its reward
};

inline const bool isPopupTaroUnbuilt = UnbuiltPopup::Add(typeid(PopupTaro));
