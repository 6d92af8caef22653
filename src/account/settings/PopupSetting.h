#pragma once

#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// Sound, language, the account and the notices.
// Not built: the settings
class PopupSetting : public QorPopup {};

inline const bool isPopupSettingUnbuilt = UnbuiltPopup::Add(typeid(PopupSetting));
