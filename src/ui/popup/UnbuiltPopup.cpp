#include "ui/popup/UnbuiltPopup.h"

#include <set>
#include <typeindex>

#include "locale/ProjectExtensions.h"
#include "ui/IndicatorUI.h"

static std::set<std::type_index>& UnbuiltTypes() {
    static std::set<std::type_index> types;
    return types;
}

bool UnbuiltPopup::Add(const std::type_info& popupType) { return UnbuiltTypes().insert(popupType).second; }

bool UnbuiltPopup::Has(const std::type_info& popupType) { return UnbuiltTypes().contains(popupType); }

void UnbuiltPopup::TellThePlayer() { IndicatorUI::Show(ProjectExtensions::Locale("INDICATOR_NOT_OPEN_YET"), {}, 1.5f); }
