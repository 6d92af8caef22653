#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>

#include "engine/Math.h"
#include "engine/Single.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "engine/values/DateTime.h"
#include "engine/values/EnumNames.h"
#include "engine/values/Text.h"

class AgeGate_MainView;
namespace ServerStatics {
struct AgeGate;
}

// Knows the player's age, and from which age on the law of their country lets them use everything. The answer lives in
// their profile on the server; nothing is kept on the device. Features don't ask here but at
// PopupAgeGate::CheckProcess.
class AgeGateManager : public Object {
public:
    enum class ERegulation { None, KR, GDPR, COPPA, ETC };    // under KR a child needs a guardian's confirmation
    enum class EUserState { Unasked, Passed, Unsuccessful };  // Passed: they have told their age, whatever it is
    enum class EAgeInputStyle { None, Age, BirthDay };
    enum class EScreenStyle { Portrait, Landscape };
    using Closed = std::function<void(bool wasShown)>;

    static constexpr const char* Version = "1.0.8";

    static AgeGateManager& Instance() { return Single<AgeGateManager>(); }

    // Both are needed before anything else. Init is false while there is no profile to read.
    bool Init(EScreenStyle screenStyle, int appId, const std::string& userId);
    void SetRegulation(ERegulation regulation) { _regulation = regulation; }
    void Release();

    bool IsInited() const { return _regulation != ERegulation::None; }
    ERegulation Regulation() const { return _regulation; }
    int AppId() const { return _appId; }
    const std::string& UserId() const { return _userId; }

    // The player

    EUserState UserState() const { return _userState; }
    bool IsUnaskedUser() const { return _userState == EUserState::Unasked; }
    bool IsPassed() const { return _userState == EUserState::Passed; }
    int Age() const;  // -1 unless they have passed
    std::optional<DateTime> BirthDay() const { return _birthDay; }
    std::optional<DateTime> UpdatedAt() const { return _updatedAt; }  // when they answered

    // The rules, from the table age_gate

    int BasisAge() const;    // younger players are kept out
    int AdultAge() const;    // the least age of a guardian
    int NokAgeDiff() const;  // by how many years a guardian has to be older than the child
    EAgeInputStyle AgeInputStyle() const;
    std::string GetLocale(const std::string& key, std::span<const Text::Value> args = {}) const;

    std::string ConfirmUrl() const;  // of the page on which a guardian proves who they are
    void SetConfirmUrl(std::string url) { _confirmUrl = std::move(url); }

    // The question. What the player has answered is read from this class once it has closed.

    const std::string& Reason() const { return _reason; }  // why it is asked: a sentence for the player
    void SetReason(std::string reason) { _reason = std::move(reason); }
    void ShowPopup(Closed onClosedCallback, Vector2 popupPos = {}, std::string templatePath = {});
    Routine ShowPopupWithEnumerator(Closed onClosedCallback, Vector2 popupPos = {}, std::string templatePath = {});
    bool IsShownPopup() const;
    void HidePopup();     // as if they had refused
    bool OnBackButton();  // whether the key was used

    // Dates. Ages are counted by the server's clock, which the player can't set.

    static DateTime Now();
    static int CalcAge(DateTime birthDay);
    static std::optional<DateTime> TryParseBirthDay(const std::string& birthDayStr);  // "20010131"
    static std::optional<DateTime> DateOf(int year, int month, int day);              // none for 31 April

private:
    static constexpr const char* SKEY_INPUT_STYLE = "INPUT_STYLE";
    static constexpr int FIRST_YEAR_OF_ANSWERS = 2000;  // the server writes an earlier date for "never"

    struct Limit;

    bool UpdateAgeFromServer();
    void ResetInfo(int age, const std::string& birthDay, std::optional<DateTime> updatedAt);
    std::shared_ptr<ServerStatics::AgeGate> _GetStaticData(const std::string& key) const;
    int Read(const Limit& limit) const;
    void OnViewDone(bool isSaved, const Closed& onClosedCallback);

    EScreenStyle _screenStyle = EScreenStyle::Portrait;
    ERegulation _regulation = ERegulation::None;
    std::optional<DateTime> _birthDay, _updatedAt;
    DateTime _latestBirthDay;  // for a profile that has an age alone: as if they had answered on their birthday
    EUserState _userState = EUserState::Unasked;
    std::string _confirmUrl, _reason;
    Ref<AgeGate_MainView> _mainView;
    int _appId = -1;
    std::string _userId;
};

constexpr EnumNames NamesOf(AgeGateManager::ERegulation) { return MembersOf<AgeGateManager::ERegulation>(); }

constexpr EnumNames NamesOf(AgeGateManager::EAgeInputStyle) { return MembersOf<AgeGateManager::EAgeInputStyle>(); }
