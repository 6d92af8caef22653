#include "tools/PretendSignIn.h"

#include "engine/platform/ParloSDK.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/SimplePopup.h"

void PretendSignIn::Install() {
    ParloSDK::SetAccountChooser([](ParloSDK::LoginModuleType, ParloSDK::Chosen chosen) {
        using ProjectExtensions::Locale;
        static constexpr const char* NAME = "Robin";
        SimplePopup::Alert_YesNo(
            Text::Format(Locale("PRETEND_SIGN_IN_DESC"), NAME), [chosen] { chosen(NAME); },
            [chosen] { chosen(std::nullopt); }, Locale("PRETEND_SIGN_IN_TITLE"), "", "", true);
    });
}
