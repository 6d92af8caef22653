// How QorVXP registers a character with the publishing platform, whose services need one. The game server keeps them.

#include "account/QorParloSDK.h"
#include "account/QorVXP.h"
#include "core/routines/WaitForAnswer.h"
#include "data/model/ServerModel.h"
#include "data/model/records/account/ParloCharacterInfo.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/SimplePopup.h"

static bool IsProviderSignedIn() { return SNS::Instance() && SNS::Instance()->isLogin(); }

// False when the game server's last answer has listed none.
static bool TakeListedCharacter() {
    const auto& characters = ServerModel::Instance().parlo_character_info_list;
    if (characters.empty() || !characters.front()) return false;
    QorParloSDK::SetNICKNAME_NO(characters.front()->nickname_no);
    QorParloSDK::SetNICKNAME(characters.front()->nickname);
    return true;
}

static void AskForNewCharacter(Server::Callback callback, std::int64_t member) {
    Server::Instance().parloapi_character_add(std::move(callback), member, "QOR" + Text::From(QorParloSDK::MEMBER_NO()),
                                              QorParloSDK::GAME_ID(), {}, {}, {}, false);
}

void QorVXP::ParloAsyncSetCharacter() {
    _registration.Stop();
    _registration = StartRoutine(Co_ParloAsyncSetCharacter());
}

Routine QorVXP::Co_ParloAsyncSetCharacter() {
    IS_FINISHED_PARLO_SET_CHARACTER = false;
    co_await Until(IsProviderSignedIn);
    if (QorParloSDK::MEMBER_NO() == 0) co_return;  // there is no account to register it for

    if (QorParloSDK::NICKNAME_NO() == 0) {
        const WaitForAnswer isListed;
        Server::Instance().parloapi_character(isListed.Receiver(), QorParloSDK::MEMBER_NO(), QorParloSDK::GAME_ID(),
                                              false);
        co_await isListed.Wait();
        if (!isListed.IsYes()) co_return;

        if (!TakeListedCharacter()) {
            const WaitForAnswer isMade;
            AskForNewCharacter(isMade.Receiver(), QorParloSDK::MEMBER_NO());
            co_await isMade.Wait();
            if (!TakeListedCharacter()) co_return;
        }
    }
    SetCharacter([](bool isSuccess, const std::string&) { singleton().OnParloSetCharaterSuccess(isSuccess); });
}

void QorVXP::OnParloSetCharaterSuccess(bool isSuccess) {
    Log::Info(Text::Format("QorVXP::OnParloSetCharaterSuccess()->Server PID : {0}, {1}", SERVER_PID(), isSuccess));
    if (isSuccess) {
        IS_SUCCESS_PARLO_SDK = true;
        SetIS_RESTRICTION_PARLO_USER(false);
    }
    if (isSuccess && IsFacebookConnected()) {
        Log::Info("QorVXP::RefreshFacebookInfo & GetFacebookFriendsList");
        StartRoutine(Co_RefreshFacebookInfo());
    }
    OnCharacterSet.Raise();
}

void QorVXP::OnOnCharacterSet() {
    OnCharacterSet.Remove(*this, &QorVXP::OnOnCharacterSet);
    IS_FINISHED_PARLO_SET_CHARACTER = true;
}

void QorVXP::ParloInitRetry() {
    ParloAsyncLogin({});
    ParloAsyncSetCharacter();
    OnCharacterSet.Add(*this, &QorVXP::OnOnCharacterSet);
    StartRoutine(Co_WatchRetry());
}

// A refused or silent platform registers no character, and the player would sit behind the spinner for ever.
Routine QorVXP::Co_WatchRetry() {
    const auto waiting = SimpleLoading::Show(0);
    co_await Co_WaitForPlatform(
        [this] { return IS_FINISHED_PARLO_SET_CHARACTER || (!IsParloAsyncLogin && !IsProviderSignedIn()); });
    if (IS_FINISHED_PARLO_SET_CHARACTER) co_return;
    OnCharacterSet.Remove(*this, &QorVXP::OnOnCharacterSet);
    SimplePopup::Alert(ProjectExtensions::Locale("E_NETWORK_ERROR"));
}

// The same in single steps

void QorVXP::GetAndSetCharacter(CALLBACK_FACEBOOK callback, std::int64_t member_no) {
    const auto onListed = [callback = std::move(callback), member_no](bool isSuccess) {
        if (isSuccess && TakeListedCharacter()) SetCharacter(callback);
        else if (isSuccess) AddCharacter(callback, member_no);
        else if (callback) callback(false, "");
    };
    Server::Instance().parloapi_character(onListed, member_no, QorParloSDK::GAME_ID(), false);
}

void QorVXP::AddCharacter(CALLBACK_FACEBOOK callback, std::int64_t member_no) {
    const auto onAdded = [callback = std::move(callback)](bool isSuccess) {
        if (isSuccess && TakeListedCharacter()) SetCharacter(callback);
        else if (callback) callback(false, "");
    };
    AskForNewCharacter(onAdded, member_no);
}

void QorVXP::SetCharacter(CALLBACK_FACEBOOK callback) {
    const auto onSet = [callback = std::move(callback)](const QorParlo::Model::Result& result) {
        if (callback) callback(result.IsSuccess(), "");
    };
    QorParloSDK::SetCharacter(onSet, QorParloSDK::NICKNAME_NO(), QorParloSDK::NICKNAME());
}
