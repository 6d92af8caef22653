#include <algorithm>

#include "app/AppManager.h"
#include "assets/UrlImageLoader.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Error.h"
#include "data/model/records/service/ErrorMsgs.h"
#include "data/statics/Statics.h"
#include "data/statics/service/ErrorMsgs.h"
#include "engine/Single.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "server/LeavingAlert.h"
#include "server/PopupNetworkUnavailable.h"
#include "server/ServerFailure.h"
#include "server/ServerReach.h"
#include "server/ServerRequestManager.h"
#include "server/UnseenAnswer.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "ui/IndicatorUI.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "ui/popup/SimplePopup.h"

// What a failed call of ServerRequestManager leads to

namespace {

// The column "type" of error_msgs. With an unknown number, or without a row, the call fails without a word.
using EErrorKind = ServerDatas::ErrorMsgs::Type;

// Reports that the game makes again by itself. What waits behind one is tried all the same.
bool IsRepeatedLater(EServerMethod api) {
    return api == EServerMethod::OFFLINE_HB_LOG || api == EServerMethod::WEPISODE_SET;
}

// The Korean line says that players don't get to see this.
std::string ForDevelopers(const ServerDatas::Error& error, EServerMethod api) {
    if (QorBuildSettings::IsService()) return "";
    return Text::Format("\n\n<다음 메시지는 서비스는 안나와요>\ndata : {0}\nmsg : {1}\napi : {2}\n({3})", error.data,
                        error.msg, error.api, NameOf(api));
}

// After these errors the team's home would show a team that is no longer the player's.
void CloseTeamHomeAfter(int code) {
    if (code != 1000 && code != 1001 && code != 1004) return;
    for (const auto& popup : std::vector(PopupManager::Instance().opendPopupList()))
        if (QorPopup* open = popup.Get(); open && ComponentClasses::NameOf(typeid(*open)) == "PopupTeamHome")
            open->Close();
}

void StartAfresh() {
    OfflineValidationDataManager::Instance().Clear();
    OfflineValidationDataManager::Instance().DeleteData(true);
    ServerModel::DeleteCacheFile();
    AppManager::GoToTitle(false);
    UrlImageLoader::Instance().CleanResource(true);
}

// After an error that the game can't go on from.
void LeaveAfter(EErrorKind kind) {
    if (kind == EErrorKind::GOTO_TITLE) return AppManager::GoToTitle(false);
    if (kind == EErrorKind::INVALID_DEVICE_ID) return StartAfresh();
    if (kind == EErrorKind::MIN_CLIENT_UPDATE) AppManager::GoToMarket();
    AppManager::Quit();
}

}  // namespace

// The request that has last led to the title.
struct LedToTitle {
    std::string form;
};

void ServerRequestManager::CheckError(ServerRequestData request) {
    const auto error = _modelData->error;
    const int code = _modelData->latestErrorCode();
    const auto row = Statics::Instance().error_msgs.Get(code);
    const auto kind = EErrorKind(row ? row->type : 0);
    const auto text = [&] { return ProjectExtensions::Locale(row->msg); };
    Log::Warning(Text::Format("{0} has failed with error {1} {2}", NameOf(request.api), code, error->msg));
    if (request.callback.target<UnseenAnswer>() && kind != EErrorKind::SHOWPOPUP_RETRY) return Finish(request, false);

    // What the player may try again is no answer yet.
    if (kind != EErrorKind::SHOWPOPUP_RETRY && !ServerFailure::IsAnswerLost()) request.isRefused = true;
    if (request.keptId != 0 && request.isRefused && kind == EErrorKind::SHOWPOPUP_RETRY) return Finish(request, false);

    // The player has made this call long ago. What they read of its refusal is up to its owner.
    const bool isOfNoUse = kind == EErrorKind::SHOWPOPUP_RETRY && request.hasServerFailed;
    if (request.isLate &&
        (isOfNoUse || kind == EErrorKind::SHOWPOPUP_CONFIRM || kind == EErrorKind::PASS_WITH_INDICATOR))
        return Finish(request, false);

    switch (kind) {
        case EErrorKind::SHOWPOPUP_RETRY:
            if (IsRepeatedLater(request.api)) return Finish(request, false);
            return IsForPlayer(request) ? OfferRetry(std::move(request)) : FailUnseen(std::move(request));
        case EErrorKind::SHOWPOPUP_CONFIRM:
            return Alert(text() + ForDevelopers(*error, request.api), true,
                         [this, request] { Finish(request, false); });
        case EErrorKind::GOTO_TITLE:
        case EErrorKind::EXIT_GAME:
        case EErrorKind::MIN_CLIENT_UPDATE:
        case EErrorKind::BLACK_LIST_USER:
        case EErrorKind::INVALID_DEVICE_ID:
            // A login that has run out says nothing of the call, unless that happens to it again.
            if (std::exchange(Single<LedToTitle>().form, request.formData) == request.formData)
                SettleKeptCall(request, false);
            LeavingAlert::isOpen = true;
            return Alert(text() + ForDevelopers(*error, request.api), true, [this, kind] {
                DropQueue();
                LeaveAfter(kind);
            });
        case EErrorKind::PASS_WITH_INDICATOR:
            IndicatorUI::Show(text());
            CloseTeamHomeAfter(code);
            return Finish(request, false);
        default: _retryCount = 0; return Finish(request, false);
    }
}

// An upload or a kept call goes ahead for the sake of those that wait.
bool ServerRequestManager::IsForPlayer(const ServerRequestData& request) const {
    if (!request.isUploadAhead && !request.isLate) return !request.isUnasked;
    return std::ranges::any_of(_serverCallQue, [](const auto& call) { return !call.isUnasked; });
}

// Nobody has asked for it, so nobody is told. What the player waits for is tried all the same. A start of the game
// takes more than one lost answer for a silence, as long as it has time left.
void ServerRequestManager::FailUnseen(ServerRequestData request) {
    if (request.hasServerFailed) return Finish(request, false);
    const double left = ServerReach::secondsLeft;
    const bool isStart = left < ServerReach::NO_LIMIT || IsNeverHurried(request.api);
    if (isStart && left > 0 && !ServerReach::KeepsWaiting() && request.tries++ < MAX_RETRY_COUNT) {
        StartRoutine(Co_TryAgain(std::move(request)));
        return;
    }
    _silence.NoteMissingAnswer();
    std::deque<ServerRequestData> others;
    std::erase_if(_serverCallQue, [&](const ServerRequestData& call) {
        if (call.isUnasked) others.push_back(call);
        return call.isUnasked;
    });
    Release(request, false);
    for (const auto& call : others) CallBack(call, false);
    CallNextAPI();
}

// The player reads of it once. After that they may go on, and read no more until the server has answered or they want
// something of it again. Only what may have cost money already is asked about each time.
void ServerRequestManager::OfferRetry(ServerRequestData request) {
    const bool isPatient = IsNeverHurried(request.api);
    if (!isPatient && request.triedUntil > 0) return TryAgain(std::move(request));
    if (_retryCount >= MAX_RETRY_COUNT)
        return Alert(ProjectExtensions::Locale("E_OFFLINE"), false, [this, request] {
            _retryCount = 0;
            GiveUp(request);
        });

    // Whoever has looked for the server since this call was made has said already that they want it tried again.
    const double made = Time::real - request.waited;
    const auto show = [this, isPatient, made](Answer answer) {
        if (!isPatient && _triedByPlayerAt > made) {
            *answer = true;
            return;
        }
        PopupManager::Instance().Show<PopupNetworkUnavailable>({}, [answer](const Parameters& param) {
            *answer = param.Get<bool>(PopupNetworkUnavailable::EParam::B_IS_RETRY);
        });
    };
    const bool wasSilent = ServerReach::isSilent;
    StartRoutine(Co_Ask(show, [this, request, isPatient, wasSilent](bool isRetry) mutable {
        if (!isRetry) return GiveUp(request);
        if (isPatient) ++_retryCount;
        request.tries = 0;
        request.waited = 0;
        for (auto& call : _serverCallQue) call.waited = 0;              // they wait anew for what stands behind it, too
        const bool isFoundAgain = wasSilent && !ServerReach::isSilent;  // so it is only slow
        request.triedUntil = isFoundAgain ? 0 : Time::real + SHORT_TIMEOUT;
        StartCoRequest(request);
    }));
}

void ServerRequestManager::TryAgain(ServerRequestData request) {
    if (++request.tries < MAX_RETRY_COUNT && Time::real + BETWEEN_TRIES < request.triedUntil) {
        StartRoutine(Co_TryAgain(std::move(request)));
        return;
    }
    WaitingPlayer::Reads("SERVER_IS_SILENT");
    GiveUp(request);
}

Routine ServerRequestManager::Co_TryAgain(ServerRequestData request) {
    co_await Seconds(BETWEEN_TRIES);
    StartCoRequest(std::move(request));
}

void ServerRequestManager::GiveUp(const ServerRequestData& request) {
    _player.GiveUp();
    _silence.NoteTold();
    if (!request.hasServerFailed) _silence.NoteMissingAnswer();
    FailWithQueue(request);
}

// Calls that the callbacks make are new ones, and are sent.
void ServerRequestManager::FailWithQueue(const ServerRequestData& request) {
    const auto waiting = std::exchange(_serverCallQue, {});
    Release(request, false);
    for (const auto& call : waiting) CallBack(call, false);
    CallNextAPI();
}

void ServerRequestManager::ProcessAllServerCallFailed() {
    for (const auto& call : std::exchange(_serverCallQue, {})) CallBack(call, false);
}

// Above the loading layer, as is the question whether to retry: that layer stays until the call is over.
void ServerRequestManager::Alert(std::string text, bool isFailure, std::function<void()> onRead) {
    const auto sound = isFailure ? PopupSimple::ESoundType::fail : PopupSimple::ESoundType::normal;
    const auto show = [text, sound](Answer answer) {
        SimplePopup::Alert(
            text, [answer] { *answer = true; }, {}, true, sound);
    };
    StartRoutine(Co_Ask(show, [onRead = std::move(onRead)](bool) { onRead(); }));
}

// All calls wait for this answer. So the popup stays above whatever opens meanwhile, which may wait for a call. When it
// is refused, or swept away with its scene, it is shown again; only the return to the title ends the question. Whoever
// can still answer holds a share of the answer.
Routine ServerRequestManager::Co_Ask(std::function<void(Answer)> show, std::function<void(bool)> onAnswered) {
    static constexpr double PAUSE = 0.5;  // seconds
    const Ref<PopupManager> popups = &PopupManager::Instance();
    const Answer answer = std::make_shared<std::optional<bool>>();
    while (popups) {
        show(answer);
        const Ref<QorPopup> question = popups->topPopup();
        while (!answer->has_value() && answer.use_count() > 1) {
            if (popups && question) popups->Raise(*question);
            co_await NextFrame();
        }
        if (answer->has_value()) co_return onAnswered(**answer);
        co_await Seconds(PAUSE);
    }
    DropQueue();
}
