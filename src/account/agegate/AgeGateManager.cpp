/*
 * Works out the player's age from their server profile, reads the rules of the chosen regulation
 * from the age_gate table, and runs the popup that asks for an age. Init and later profile fetches
 * go through UpdateAgeFromServer into ResetInfo, which sets the user state and the dates that Age
 * counts from. A regulation has to be set before the table is read; until then the limits fall
 * back to fixed numbers and other lookups find no row. When the popup closes, OnViewDone fetches
 * the profile again after a saved answer, before the caller's callback runs.
 */
#include "account/agegate/AgeGateManager.h"

#include "account/agegate/AgeGateExtention.h"
#include "account/agegate/AgeGate_MainView.h"
#include "core/ExtensionMethod.h"
#include "core/routines/WaitForAnswer.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserProfile.h"
#include "data/statics/Statics.h"
#include "data/statics/service/AgeGate.h"
#include "engine/Log.h"
#include "engine/files/Resources.h"
#include "engine/templates/Template.h"
#include "engine/values/Json.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "ui/SimpleLoading.h"

static void WarnOfAgeGate(const std::string& operation, const std::string& text) {
    Log::Warning("<color=#ffff00>[" + operation + "]</color> " + text);
}

bool AgeGateManager::Init(EScreenStyle screenStyle, int appId, const std::string& userId) {
    _screenStyle = screenStyle;
    _appId = appId;
    // The exchange stores the new id and gives back the old one to compare. With the same id the
    // earlier answer stays, even when there is no profile yet and Init returns false.
    if (std::exchange(_userId, userId) != userId) ResetInfo(0, "", std::nullopt);  // somebody else has answered
    return UpdateAgeFromServer();
}

void AgeGateManager::Release() {
    _regulation = ERegulation::None;
    _birthDay = _updatedAt = std::nullopt;
}

// The player

bool AgeGateManager::UpdateAgeFromServer() {
    const auto profile = ServerModel::Instance().user_profile;
    if (!profile) return false;
    ResetInfo(AgeGateExtention::ToInt(profile->age), profile->birthday, DateTime::Parse(profile->age_updated));
    return true;
}

// Without a date, or with one before 2000, the player counts as unasked, whatever the age says.
// With a date, an age above 0 or a readable birthday is enough for Passed; age 0 without a
// birthday is Unsuccessful.
void AgeGateManager::ResetInfo(int age, const std::string& birthDay, std::optional<DateTime> updatedAt) {
    if (!updatedAt || updatedAt->Year() < FIRST_YEAR_OF_ANSWERS) {
        _birthDay = _updatedAt = std::nullopt;
        _userState = EUserState::Unasked;
        return;
    }
    _updatedAt = updatedAt;
    _birthDay = TryParseBirthDay(birthDay);
    // This is the latest birthday that fits the answer: 12 told on 10 May 2020 gives 10 May 2008,
    // so Age turns to 13 on 10 May 2021 and doesn't run ahead of the real one. The clamp keeps the
    // resulting year at 1 or later.
    _latestBirthDay = updatedAt->AddYears(-std::clamp(age, 0, updatedAt->Year() - 1));
    _userState = age > 0 || _birthDay ? EUserState::Passed : EUserState::Unsuccessful;
}

int AgeGateManager::Age() const { return IsPassed() ? CalcAge(_birthDay.value_or(_latestBirthDay)) : -1; }

// The rules

// A number of years that each regulation sets for itself.
struct AgeGateManager::Limit {
    const char* key;
    const char* nameInLog;
    int withoutRow, beforeInit;
};

int AgeGateManager::BasisAge() const { return Read({"BASIS_AGE_{0}", "AgeGateManager.LimitAge", 15, 15}); }
int AgeGateManager::AdultAge() const { return Read({"ADULT_AGE_{0}", "AgeGateManager.AdultAge", 19, 18}); }
int AgeGateManager::NokAgeDiff() const { return Read({"NOK_AGE_DIFF_{0}", "AgeGateManager.NokAgeMinDiff", 15, 18}); }

// Having no regulation yet and having no row for it are separate cases with separate fallbacks:
// AdultAge gives 18 in the first and 19 in the second.
int AgeGateManager::Read(const Limit& limit) const {
    if (!IsInited()) {
        WarnOfAgeGate(limit.nameInLog, "Not yet initialized.");
        return limit.beforeInit;
    }
    const auto row = _GetStaticData(Text::Format(limit.key, _regulation));
    return row ? AgeGateExtention::ToInt(*row) : limit.withoutRow;
}

AgeGateManager::EAgeInputStyle AgeGateManager::AgeInputStyle() const {
    const auto row = _GetStaticData(SKEY_INPUT_STYLE);
    // The row's number follows the order of the enum, 1 for Age and 2 for BirthDay.
    // AgeGate_InputView refuses to ask with any other value.
    return row ? EAgeInputStyle(AgeGateExtention::ToInt(*row)) : EAgeInputStyle::None;
}

std::string AgeGateManager::GetLocale(const std::string& key, std::span<const Text::Value> args) const {
    const auto row = _GetStaticData(key);
    if (!row) return key;
    return args.empty() ? ProjectExtensions::Locale(row->value) : ProjectExtensions::LocaleWithValues(row->value, args);
}

std::shared_ptr<ServerStatics::AgeGate> AgeGateManager::_GetStaticData(const std::string& key) const {
    if (!IsInited()) {
        WarnOfAgeGate("AgeGateManager.GetStaticData", "Not yet initialized.");
        return nullptr;
    }
    const auto row = Statics::Instance().age_gate.Get(key);
    if (!row) WarnOfAgeGate("AgeGateManager.GetStaticData", "Do not found StaticData. key: " + key);
    return row;
}

// An address from SetConfirmUrl wins; otherwise the settings are read anew on each call. An empty
// result means there is no page, which AgeGate_ConfirmView treats as a failed confirmation.
std::string AgeGateManager::ConfirmUrl() const {
    if (!ExtensionMethod::IsNullOrEmpty(_confirmUrl)) return _confirmUrl;
    const std::string service = Json::Parse(Resources::Text("settings/AgeGateSettings"))["service"].AsText();
    return service.empty() ? "" : service + "/agegate";
}

// The question

void AgeGateManager::ShowPopup(Closed onClosedCallback, Vector2 popupPos, std::string templatePath) {
    const auto fail = [&](const std::string& why) {
        WarnOfAgeGate("AgeGate.Core.Machine.ShowPopup", why);
        if (onClosedCallback) onClosedCallback(false);
    };
    if (ExtensionMethod::IsNullOrEmpty(templatePath))
        templatePath = _screenStyle == EScreenStyle::Portrait ? "PopupAgeGate_Vertical" : "PopupAgeGate_Horizontal";
    const auto popupTemplate = Template::Load("Prefabs/AgeGate/" + templatePath);
    if (!popupTemplate) return fail("Failed to load popup prefab. 'PopupAgeGate_Vertical\"");
    const auto popup = popupTemplate->Instantiate();
    if (!popup) return fail("Failed to instantiage popup object.");
    const auto view = popup->GetComponent<AgeGate_MainView>();
    if (!view) {
        GameObject::Destroy(popup);
        return fail("Do not found AgeGate_MainView component.");
    }

    _mainView = view;
    view->SetAnchoredPosition(popupPos);
    view->Show([this, popup, onClosedCallback](bool isSaved) {
        GameObject::Destroy(popup);  // first, so that the caller finds the gate closed
        OnViewDone(isSaved, onClosedCallback);
    });
}

void AgeGateManager::OnViewDone(bool isSaved, const Closed& onClosedCallback) {
    if (!isSaved) return onClosedCallback ? onClosedCallback(true) : void();
    // The request's own bool is ignored, so the caller hears true whatever it brought and has to
    // look at UserState for the answer.
    const auto onProfile = [this, onClosedCallback](bool) {
        UpdateAgeFromServer();
        if (onClosedCallback) onClosedCallback(true);
    };
    Server::Instance().userProfile(SimpleLoading::ShowUntil(onProfile, AgeGate_MainView::SPINNER_DELAY_SECONDS), false);
}

Routine AgeGateManager::ShowPopupWithEnumerator(Closed onClosedCallback, Vector2 popupPos, std::string templatePath) {
    const WaitForAnswer wasShown;
    // ShowPopup may answer before it returns, when the template fails to load. The caller's
    // callback is held back until after the wait in either case.
    ShowPopup(wasShown.Receiver(), popupPos, std::move(templatePath));
    co_await wasShown.Wait();
    if (onClosedCallback) onClosedCallback(wasShown.IsYes());
}

bool AgeGateManager::IsShownPopup() const { return bool(_mainView); }

void AgeGateManager::HidePopup() {
    if (_mainView) _mainView->Hide();
}

bool AgeGateManager::OnBackButton() { return _mainView && _mainView->OnBackButton(); }

// Dates

DateTime AgeGateManager::Now() { return TimeManager::GetUtcNow(); }

int AgeGateManager::CalcAge(DateTime birthDay) {
    const DateTime now = Now();
    // Comparing month and day as a pair avoids counting days: for a birthday on 31 March 2001, (3,
    // 31) > (3, 30) makes the age 19 on 30 March 2021, and a day later it is 20.
    const bool isStillToCome = std::pair(birthDay.Month(), birthDay.Day()) > std::pair(now.Month(), now.Day());
    return now.Year() - birthDay.Year() - (isStillToCome ? 1 : 0);
}

std::optional<DateTime> AgeGateManager::TryParseBirthDay(const std::string& birthDayStr) {
    if (birthDayStr.size() != 8) return std::nullopt;
    const auto digits = [&](size_t start, size_t count) {
        return AgeGateExtention::ToInt(birthDayStr.substr(start, count));
    };
    return DateOf(digits(0, 4), digits(4, 2), digits(6, 2));
}

std::optional<DateTime> AgeGateManager::DateOf(int year, int month, int day) {
    if (year < 1 || year > 9999 || month < 1 || month > 12 || day < 1 || day > 31) return std::nullopt;
    // A day past the end of the month rolls over into the next one, which the month check then
    // catches: 31 April becomes 1 May, and 5 is not 4. This also settles 29 February without a
    // leap-year rule here.
    const DateTime date = DateTime(year, month, 1).AddDays(day - 1);
    return date.Month() == month ? std::optional(date) : std::nullopt;
}
