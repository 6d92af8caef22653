#include <algorithm>

#include "assets/AssetbundleManager.h"
#include "assets/download/PopupDownloadAgree.h"
#include "assets/download/WebRequestUnit.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/RunsBeside.h"
#include "core/routines/WaitForSignal.h"
#include "data/statics/Setting.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"

namespace {

constexpr float SMALLEST_SHOWN_MEGABYTES = 0.1f;

}  // namespace

// Megabytes that are downloaded without asking
static constexpr Setting DOWNLOAD_ASSETBUNDLE_LIMIT_SIZE{"download_assetbundle_limit_size", 5};
// Players are asked before every download if this names "google"
static constexpr Setting DOWNLOAD_AGREE_MARKET{"download_agree_market", "google,ios"};

Routine AssetbundleManager::ShowPopupAgree(std::function<void(bool, float, int)> onAgreed) {
    const std::vector<std::string> paths = MissingBundles();
    if (paths.empty() || !NetworkHelper::IsOnline()) {
        onAgreed(!paths.empty(), 0, int(paths.size()));  // the next stage needs no download
        co_return;
    }

    float totalSize = 0;
    bool isComplete = true;
    co_await CheckTotalDownloadSize(paths, [&](float bytes, bool hasAll) {
        totalSize = bytes;
        isComplete = hasAll;
    });

    const std::int64_t limit = DOWNLOAD_ASSETBUNDLE_LIMIT_SIZE() * SIZE_VALUE;
    const bool goToInGame = !isComplete || totalSize > float(limit);
    const bool forceNoti = Text::Contains(DOWNLOAD_AGREE_MARKET(), "google");
    const float megabytes = std::max(SMALLEST_SHOWN_MEGABYTES, totalSize / 1024 / 1024);
    if (totalSize > 0) Log::Info(Text::Format("GetTotalDownloadBytes : {0} MB", megabytes));

    if (totalSize > 0 && (forceNoti || goToInGame)) {
        using enum PopupDownloadAgree::EParam;
        WaitForSignal agreeSignal;
        PopupManager::Instance().Show<PopupDownloadAgree>({{F_DOWNLOAD_SIZE, megabytes}, {B_GOTO_INGAME, goToInGame}},
                                                          agreeSignal);
        co_await agreeSignal.Wait();
    }
    onAgreed(goToInGame, totalSize, int(paths.size()));
}

// The first question goes alone. When it or a later one stays unanswered, nobody waits for the others, and the player
// goes on as without a network.
Routine AssetbundleManager::CheckTotalDownloadSize(std::vector<std::string> paths,
                                                   std::function<void(float, bool)> onChecked) {
    float total = 0;
    bool hasAll = true, isAnswered = true;
    const auto onAnswered = [&](WebRequestUnit& question, bool succeeded) {
        if (succeeded) total += question.Length();
        else if (question.IsRefused()) hasAll = false;
        else isAnswered = false;
    };
    const auto waiting = SimpleLoading::Show();
    Transfers questions;
    for (const std::string& path : paths) questions.push_back(std::make_shared<WebRequestUnit>(path, true, false));
    const Transfers others(questions.begin() + 1, questions.end());
    questions.resize(1);
    co_await ParallelRequest(questions, onAnswered, {}, 0, 1);
    if (isAnswered) {
        const RunsBeside asking{StartRoutine(ParallelRequest(others, onAnswered, {}, 0, SHORT_REQUESTS_AT_A_TIME))};
        co_await Until([&] { return !asking.running || !isAnswered; });
    }
    if (!isAnswered) Log::Warning("The sizes of the downloads are unknown");
    onChecked(isAnswered ? total : 0, isAnswered && hasAll);
}
