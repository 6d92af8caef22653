#include "tools/PretendSignIn.h"

#include "data/model/ServerModel.h"
#include "data/model/records/service/CouponResult.h"
#include "engine/files/Files.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/platform/Device.h"
#include "engine/platform/ParloSDK.h"
#include "engine/platform/Pictures.h"
#include "engine/platform/Sharing.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(PretendSignIn);

static void ShowPage(const char* key, bool isAboveLoading = false) {
    using ProjectExtensions::Locale;
    SimplePopup::Alert(Locale(key), {}, Locale("PRETEND_PAGE_TITLE"), isAboveLoading);
}

// The account that was chosen, the other ones, and the neighbours who have one there.
static std::vector<ParloSDK::Person> PeopleAround(const std::string& name) {
    std::vector<ParloSDK::Person> people = {{ParloSDK::FacebookIdOf(name), name, ""}};
    for (const std::string account : {"Robin", "Sam", "Alex"}) {
        const std::string picture = "pictures/people." + Text::ToLower(account);
        if (account == name) people[0].picture = picture;
        else people.push_back({ParloSDK::FacebookIdOf(account), account, picture});
    }
    const Json neighbours = Json::Parse(Files::ReadContent("server/neighbours.json").value_or(""));
    for (const Json neighbour : neighbours.Items())
        if (const std::string id = neighbour["facebook"].AsText(); !id.empty())
            people.push_back({id, ProjectExtensions::Locale("neighbour_" + id), "pictures/people." + id});
    return people;
}

static void RedeemCoupon(const std::string& coupon, std::function<void(int)> answer) {
    const auto onAnswered = [answer = std::move(answer)](bool isSuccess) {
        const auto result = ServerModel::Instance().coupon_result;
        if (!isSuccess || !result) return answer(ParloSDK::NETWORK_CONNECT_ERROR);
        switch (Text::ParseInt(result->result).value_or(0)) {
            case ServerDatas::CouponResultID::SUCCESS: return answer(ParloSDK::SUCCESS);
            case ServerDatas::CouponResultID::ERROR_USED: return answer(ParloSDK::COUPON_USED);
            case ServerDatas::CouponResultID::ERROR_EXPIRED: return answer(ParloSDK::COUPON_EXPIRED);
            default: answer(ParloSDK::COUPON_UNKNOWN);
        }
    };
    Server::Instance().coupon_use(onAnswered, coupon, false);
}

void PretendSignIn::Install() {
    ParloSDK::SetAccountChooser([](ParloSDK::LoginModuleType module, ParloSDK::Chosen chosen) {
        using enum ParloSDK::LoginModuleType;
        const char* kind = module == PARLO_LOGIN_MODULE_TYPE_FACEBOOK ? "SETTING_FACEBOOK"
                           : module == PARLO_LOGIN_MODULE_TYPE_GOOGLE ? "SETTING_GOOGLE"
                                                                      : "SETTING_PARLO";
        const auto onClosed = [chosen](const Parameters& answer) {
            const auto account = answer.Get<std::string>(EParam::ACCOUNT);
            chosen(account.empty() ? std::nullopt : std::optional(account));
        };
        PopupManager::Instance().Show<PretendSignIn>({{EParam::KIND, kind}}, onClosed,
                                                     [](QorPopup& popup) { popup.SetViewCamera(nullptr); });
    });
    ParloSDK::SetPageViewer([](ParloSDK::ParloLaunchUI page) {
        ShowPage(page == ParloSDK::ParloLaunchUI::INVITATION ? "PRETEND_INVITATION_DESC" : "PRETEND_PAGE_DESC");
    });
    Device::SetBrowser([](const std::string&) { ShowPage("PRETEND_PAGE_DESC", true); });  // as high as the terms
    Sharing::SetSheetViewer([](const Sharing::Sheet& sheet) {
        const bool isPicture = sheet.body.starts_with("file://");
        if (!isPicture || !Pictures::OpenFolder()) ShowPage("PRETEND_SHARING_DESC");
    });
    ParloSDK::SetPeople(PeopleAround);
    ParloSDK::SetCouponDesk(RedeemCoupon);
}

void PretendSignIn::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, TXT_desc);
}

void PretendSignIn::PrevOpen() {
    using ProjectExtensions::Locale;
    QorPopup::PrevOpen();
    TXT_desc->SetText(Locale("PRETEND_SIGN_IN_DESC", Locale(GetParam<std::string>(EParam::KIND))));
}

// Each account is a button of its name.
void PretendSignIn::OnButtonEvent(Button& button) {
    if (BTN_close != &button) SetParam(EParam::ACCOUNT, button.gameObject->name);
    Close();
}
