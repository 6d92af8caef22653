#include "ui/popup/PopupAttribute.h"

#include "engine/values/OrderedMap.h"
#include "engine/values/Text.h"

namespace {

struct PopupRow {
    const char* folder;
    const char* className;
    PopupAttribute::EBars bars = PopupAttribute::EBars::AS_THEY_ARE;
    bool first_state = false;
};

constexpr auto TOP_BAR = PopupAttribute::EBars::TOP_BAR;
constexpr auto NO_BARS = PopupAttribute::EBars::NO_BARS;

// Those of events enter themselves, with POPUP.
constexpr PopupRow POPUPS[] = {
    {"Common", "PopupAllClear"},
    {"Common", "PopupAppReview"},
    {"Common", "PopupChangeWorld", NO_BARS},
    {"Common", "PopupCommonReward", TOP_BAR},
    {"Common", "PopupDownloadAgree"},
    {"Common", "PopupExitApp"},
    {"Common", "PopupNetworkUnavailable"},
    {"Common", "PopupPolicyAgree"},
    {"Common", "PopupPolicyAgree2"},
    {"Common", "PretendGameServices"},
    {"Common", "PretendSignIn"},
    {"Common", "PopupPretendAdvert"},
    {"Common", "PopupPretendStore"},
    {"Common", "PopupSeasonMove"},
    {"Common", "PopupSocialLogin"},
    {"Event", "PopupAdvertise", TOP_BAR},
    {"InGame", "PopupInGameExit"},
    {"InGame", "PopupInGameFail"},
    {"InGame", "PopupInGameInduce"},
    {"InGame", "PopupInGameLoseFerrow"},
    {"InGame", "PopupInGameStart", TOP_BAR},
    {"InGame", "PopupPassiveItemShop", TOP_BAR},
    {"InGame/Tutorial", "PopupInGameImageTuto"},
    {"WorldMap", "PopupNotice"},
    {"WorldMap", "PopupTalkBox"},
    {"WorldMap", "PopupWebView"},
    {"WorldMap/CutScene", "PopupCutScene"},
    {"WorldMap/Guide", "PopupGuide"},
    {"WorldMap/HeartBox", "PopupHeartBox", NO_BARS},
    {"WorldMap/HeartBox", "PopupHeartFull"},
    {"WorldMap/HeartBox", "PopupHeartRequest"},
    {"WorldMap/MissionList", "PopupNormalMissionList", TOP_BAR},
    {"WorldMap/MissionList", "PopupNotEnoughNormalJuice"},
    {"WorldMap/Setting_Notice", "PopupCreator"},
    {"WorldMap/Setting_Notice", "PopupPushOnOff"},
    {"WorldMap/Setting_Notice", "PopupRegisterCoupon"},
    {"WorldMap/Setting_Notice", "PopupSelectLanguage"},
    {"WorldMap/Setting_Notice", "PopupSetting", NO_BARS},
    {"WorldMap/Sharing", "PopupGIFViewer"},
    {"WorldMap/Shop", "PopupCashShop", NO_BARS},
    {"WorldMap/Shop", "PopupHeartShop", TOP_BAR},
    {"WorldMap/Shop", "PopupPaymentSuccess", TOP_BAR},
    {"WorldMap/Shop", "PopupPolicyAgreeBeforePayment"},
    {"WorldMap/Shop/CashShopV2", "PopupCashShopV2", NO_BARS},
    {"WorldMap/SpecialOffer", "PopupBriefSpecialOffer"},
    {"WorldMap/SpecialOffer", "PopupSpecialOffer"},
    {"WorldMap/SubtitleMisionAllClear", "PopupSubtitleMissionAllClear", TOP_BAR},
    {"WorldMap/Team", "PopupTeamHome", NO_BARS},
    {"WorldMap/Team", "PopupTeamInfo", NO_BARS},
    {"WorldMap/Team", "PopupTeamIntro", NO_BARS},
    {"WorldMap/Team", "PopupTeamSearch", NO_BARS},
    {"WorldMap/Team", "PopupTeamSettings", NO_BARS},
    {"WorldMap/Team", "PopupTeamUserProfile", NO_BARS},
    {"WorldMap/Team", "PopupTeamUserProfileConfirm", NO_BARS},
    {"WorldMap/TimeMissionInfo", "PopupTimeMissionInfo", TOP_BAR, true},
    {"WorldMap/WaitForMinute", "PopupWaitForMinute"},
};

std::string PathOf(std::string_view folder, std::string_view className) {
    return Text::Format("Prefabs/UI/Popup/{0}/{1}", folder, className);
}

OrderedMap<std::string, PopupAttribute>& PopupAttributes() {
    static auto* attributes = [] {
        auto* all = new OrderedMap<std::string, PopupAttribute>;
        all->Set("PopupSimple", {"Prefabs/Popup/PopupSimple"});
        for (const auto& [folder, className, bars, first_state] : POPUPS)
            all->Set(className, {PathOf(folder, className), bars, first_state});
        return all;
    }();
    return *attributes;
}

}  // namespace

const PopupAttribute* PopupAttribute::Of(const std::type_info& popupType) {
    return PopupAttributes().Find(std::string(ComponentClasses::NameOf(popupType)));
}

void PopupAttribute::Add(std::string_view className, PopupAttribute attribute) {
    PopupAttributes().Set(std::string(className), std::move(attribute));
}

bool PopupAttribute::Enter(std::string_view className, const std::string& folder, EBars bars, bool first_state) {
    Add(className, {PathOf(folder, className), bars, first_state});
    return true;
}
