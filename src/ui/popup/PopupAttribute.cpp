#include "ui/popup/PopupAttribute.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/values/OrderedMap.h"

namespace {

struct PopupRow {
    const char* folder;
    const char* className;
    PopupAttribute::EBars bars = PopupAttribute::EBars::AS_THEY_ARE;
    bool first_state = false;
};

constexpr auto TOP_BAR = PopupAttribute::EBars::TOP_BAR;
constexpr auto NO_BARS = PopupAttribute::EBars::NO_BARS;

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
    {"Event", "PopupDeliveryComplete"},
    {"Event", "PopupGetUserAddress"},
    {"Event", "PopupLetter", NO_BARS},
    {"Event", "PopupWinEvent"},
    {"Event/Christmas", "PopupChristmas", NO_BARS},
    {"Event/Christmas", "PopupChristmasDetail"},
    {"Event/CoffeeCave", "PopupCoffeeCave", NO_BARS},
    {"Event/CoffeeCave", "PopupCoffeeCaveDetail", NO_BARS},
    {"Event/CoffeeCave", "PopupCoffeeCaveMiniGame", NO_BARS},
    {"Event/CoffeeCave", "PopupCoffeeCaveNoReward", NO_BARS},
    {"Event/CoffeeCave", "PopupCoffeeCaveReward", NO_BARS},
    {"Event/CoffeeCave", "PopupCoffeeCaveStart", NO_BARS},
    {"Event/CoffeeCave", "PopupCoffeeCaveUseCash", NO_BARS},
    {"Event/EveryoneTube", "PopupEveryoneTube", NO_BARS},
    {"Event/EveryoneTube", "PopupEveryoneTubeCash", TOP_BAR},
    {"Event/EveryoneTube", "PopupEveryoneTubeDetail"},
    {"Event/GrowthPackage", "PopupGrowthPackage", TOP_BAR},
    {"Event/Halloween", "PopupHalloween", NO_BARS},
    {"Event/Halloween", "PopupHalloweenDetail"},
    {"Event/Halloween19", "PopupHalloween19", TOP_BAR},
    {"Event/Halloween19", "PopupHalloween19Detail"},
    {"Event/Halloween19", "PopupHalloween19FinalReward", TOP_BAR},
    {"Event/Halloween19", "PopupHalloween19Intro"},
    {"Event/Hero", "PopupHero", NO_BARS},
    {"Event/Hero", "PopupHeroDetail", NO_BARS},
    {"Event/HighLevel", "PopupHighLevel", NO_BARS},
    {"Event/HighLevel", "PopupHighLevelGetReward", NO_BARS},
    {"Event/HighLevel", "PopupHighLevelInfo", NO_BARS},
    {"Event/DiradAdizuz", "PopupDiradAdizuz", NO_BARS},
    {"Event/DiradAdizuz", "PopupDiradAdizuzDetail", NO_BARS},
    {"Event/DiradAdizuz", "PopupDiradAdizuzIntro", NO_BARS},
    {"Event/LevelUpTamsin", "PopupLevelUpIntro", TOP_BAR, true},
    {"Event/MissionEvent", "PopupMissionEvent", TOP_BAR},
    {"Event/MissionEvent", "PopupMissionEventFinalReward", TOP_BAR},
    {"Event/MissionEvent/Summer19", "PopupSummerDetail"},
    {"Event/MsgSpecialOffer", "PopupMsgOfferDetailView", NO_BARS},
    {"Event/MsgSpecialOffer", "PopupMsgOfferItemBuy", NO_BARS},
    {"Event/MsgSpecialOffer", "PopupMsgOfferShop", NO_BARS},
    {"Event/PizzaDron", "PopupPizzaDron", NO_BARS},
    {"Event/Punch", "PopupPunch", NO_BARS},
    {"Event/Punch", "PopupPunchDetail", NO_BARS},
    {"Event/Quillon", "PopupQuillon", NO_BARS},
    {"Event/Quillon", "PopupQuillonQuestRefresh", NO_BARS},
    {"Event/SeasonOffer", "PopupSeasonOffer", NO_BARS},
    {"Event/Spring", "PopupSpring", NO_BARS},
    {"Event/Spring", "PopupSpringDetail"},
    {"Event/TacoRacing", "PopupTacoRacing", NO_BARS},
    {"Event/TacoRacing", "PopupTacoRacingDetail", NO_BARS},
    {"Event/Taro", "PopupTaro", NO_BARS},
    {"Event/TeamBurrito", "PopupTeamBurrito"},
    {"Event/TeamBurrito", "PopupTeamBurritoInfo", NO_BARS},
    {"Event/TeamBurrito", "PopupTeamBurritoIntro"},
    {"Event/Valentine", "PopupValentine", NO_BARS},
    {"Event/Wedding", "PopupWedding", NO_BARS},
    {"InGame", "PopupInGameExit"},
    {"InGame", "PopupInGameFail"},
    {"InGame", "PopupInGameInduce"},
    {"InGame", "PopupInGameLoseFerrow"},
    {"InGame", "PopupInGameStart", TOP_BAR},
    {"InGame", "PopupPassiveItemShop", TOP_BAR},
    {"InGame/Event/EveryoneTube", "PopupInGameEveryoneTubeFail"},
    {"InGame/Tutorial", "PopupInGameImageTuto"},
    {"WorldMap", "PopupNotice"},
    {"WorldMap", "PopupTalkBox"},
    {"WorldMap", "PopupWebView"},
    {"WorldMap/Wendel", "PopupWendel", NO_BARS},
    {"WorldMap/Wendel", "PopupWendelReward", TOP_BAR},
    {"WorldMap/CutScene", "PopupCutScene"},
    {"WorldMap/Guide", "PopupGuide"},
    {"WorldMap/HeartBox", "PopupHeartBox", NO_BARS},
    {"WorldMap/HeartBox", "PopupHeartFull"},
    {"WorldMap/HeartBox", "PopupHeartRequest"},
    {"WorldMap/MissionList", "PopupNormalMissionList", TOP_BAR},
    {"WorldMap/MissionList", "PopupNotEnoughNormalJuice"},
    {"WorldMap/Roulette", "PopupHotTimeRoulette", NO_BARS},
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
    {"WorldMap/SubtitleMisionAllClear", "PopupAngelReward", NO_BARS},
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

OrderedMap<std::string, PopupAttribute>& PopupAttributes() {
    static auto* attributes = [] {
        auto* all = new OrderedMap<std::string, PopupAttribute>;
        all->Set("PopupSimple", {"Prefabs/Popup/PopupSimple"});
        for (const auto& [folder, className, bars, first_state] : POPUPS)
            all->Set(className, {"Prefabs/UI/Popup/" + std::string(folder) + "/" + className, bars, first_state});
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
