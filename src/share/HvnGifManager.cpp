#include "share/HvnGifManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/GifWriter.h"
#include "engine/drawing/Photograph.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/network/HttpRequest.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/OfflineNotice.h"
#include "server/PopupNetworkUnavailable.h"
#include "share/WatermarkManager.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(HvnGifManager);

static constexpr int DISK_IS_FULL = 507;  // a status of HTTP

HvnGifManager::HvnGifManager() = default;
HvnGifManager::~HvnGifManager() = default;

HvnGifManager& HvnGifManager::Instance() {
    static constexpr const char* NAME = "HvnGifManager";
    auto& recorder = Single<Ref<HvnGifManager>>();
    if (!recorder) {
        const auto object = GameObject::Create(NAME);
        object->KeepAcrossScenes();
        recorder = object->AddComponent<HvnGifManager>();
    }
    return *recorder;
}

void HvnGifManager::Init(int inWidth, int inHeight, int inFramePerSec, std::string inGifPath, std::string inPngPath,
                         std::vector<Ref<Camera>> inCameraList) {
    Cancel();
    _width = std::max(inWidth, 1), _height = std::max(inHeight, 1);
    _framePerSec = inFramePerSec < 1 ? USUAL_FRAMES_PER_SEC : inFramePerSec;
    _gifPath = std::move(inGifPath), _pngPath = std::move(inPngPath);
    _cameraList = std::move(inCameraList);
}

// Recording

void HvnGifManager::Capture(float inPlayTime, CaptureCallback inCallback) {
    Cancel();
    Log::Info("Start Creating GIF!");
    const int milliseconds = 1000 / _framePerSec;
    _playTime = inPlayTime;
    _callback = std::move(inCallback);
    _gifEncoder = std::make_unique<GifWriter>(_width, _height, int(std::nearbyint(milliseconds / 10.0)));
    _time = Time::scene;
    _recording = StartRoutine(Record());
}

Routine HvnGifManager::Record() {
    for (bool isFirst = true; isFirst || Time::scene - _time <= _playTime; isFirst = false) {
        TakeFrame(isFirst);
        co_await Seconds(1.0 / _framePerSec);
    }
    Stop();
}

// The marks are there only while the picture is taken: the player never sees them on the map.
void HvnGifManager::TakeFrame(bool isFirst) {
    const auto watermark = WatermarkManager::Instance();
    if (watermark) watermark->Show();
    std::vector<Ref<Camera>> cameras;
    for (const auto& camera : _cameraList)
        if (camera && camera->IsActiveAndEnabled()) cameras.push_back(camera);
    _gifEncoder->Add(Photograph::Take(cameras, _width, _height));

    if (isFirst) {
        if (watermark && watermark->watermarkCamera()) cameras.push_back(watermark->watermarkCamera());
        const auto save = [width = _width, height = _height, path = _pngPath](const std::vector<uint32_t>& pixels) {
            const std::string png = Photograph::ToPng(pixels, width, height);
            return !png.empty() && Files::Write(path, png);
        };
        _isPngSaved = std::async(std::launch::async, save, Photograph::Take(cameras, _width, _height));
        if (watermark) watermark->SetRecordingButtonEnable(false);
    }
    if (watermark) watermark->Hide();
}

float HvnGifManager::Progress() const {
    return _playTime > 0 ? std::clamp(float(Time::scene - _time) / _playTime, 0.f, 1.f) : 1;
}

void HvnGifManager::Stop() {
    const bool wasCapturing = IsCapturing(), isSaved = wasCapturing && Save();
    const CaptureCallback callback = std::exchange(_callback, {});
    End();
    if (!wasCapturing) return;
    if (isSaved) Log::Info(Text::Format("GIF Created!{0}", _gifPath));
    else SimplePopup::Alert("INSUFFICIENT_STORAGE_SPACE");
    if (callback) callback(isSaved ? _gifPath : "", isSaved ? _pngPath : "");
}

// The recording before stays where it is until this one is whole.
bool HvnGifManager::Save() {
    const std::string gif = _gifEncoder->Finish();
    const bool isPngSaved = _isPngSaved.valid() && _isPngSaved.get();
    return isPngSaved && !gif.empty() && Files::Write(_gifPath, gif);
}

void HvnGifManager::Cancel() {
    const CaptureCallback callback = std::exchange(_callback, {});
    const bool wasCapturing = IsCapturing();
    End();
    if (!wasCapturing) return;
    Log::Info("Creating GIF is Canceled!");
    if (callback) callback("", "");
}

void HvnGifManager::End() {
    _gifEncoder.reset();
    _recording.Stop();
    if (const auto watermark = WatermarkManager::Instance()) watermark->Hide();
}

// The share service

void HvnGifManager::Upload(UploadCallback inCallback, const std::string& inLocalGifPath,
                           const std::string& inLocalPngPath, const std::string& inHtmlTemplate,
                           const std::string& inUrl) {
    const auto png = Files::Read(inLocalPngPath), gif = Files::Read(inLocalGifPath);
    if (!png || !gif) {
        Log::Error("The recording can't be read: " + inLocalGifPath);
        if (inCallback) inCallback(std::nullopt);
        return;
    }
    Json body = Json::Object();
    body.Set("png", Crypto::ToBase64(*png)).Set("gif", Crypto::ToBase64(*gif));
    body.Set("html", Crypto::ToBase64(inHtmlTemplate));
    StartRoutine(Co_Upload(std::move(inCallback), body.WriteCompact(), inUrl));
}

Routine HvnGifManager::Co_Upload(UploadCallback callback, std::string body, std::string url) {
    const auto retries = std::make_shared<bool>(true);
    while (*retries) {
        const auto request = std::make_shared<HttpRequest>(url, "POST");
        request->SetBody(body, "application/json");
        co_await Co_Send(request);
        if (request->IsSuccess()) {
            Log::Info("Form upload complete!");
            if (callback) callback(Json::Parse(request->Text())["shareUrl"].AsText());
            co_return;
        }
        Log::Warning(request->IsDone() ? request->Error() : "The share service has stopped answering");
        co_await Co_AskForRetry(request->Status(), retries);
    }
    if (callback) callback(std::nullopt);
}

// Short stalls count together.
Routine HvnGifManager::Co_Send(std::shared_ptr<HttpRequest> request) {
    request->Send();
    std::uint64_t moved = 0;
    double stalled = 0;
    while (!request->IsDone() && stalled <= LONGEST_STALL) {
        co_await NextFrame();
        if (request->MovedBytes() == moved) stalled += Time::delta;
        moved = request->MovedBytes();
    }
}

// The popup holds a share of the answer: one that is swept away with its scene counts as a no.
Routine HvnGifManager::Co_AskForRetry(int status, std::shared_ptr<bool> retries) {
    using enum PopupNetworkUnavailable::EParam;
    const auto answer = std::make_shared<std::optional<bool>>();
    Parameters shown;
    if (status == DISK_IS_FULL) shown.Set(S_DESCRIPTION, ProjectExtensions::Locale("INSUFFICIENT_STORAGE_SPACE"));
    OfflineNotice::Ask(shown, [answer](bool isRetry) { *answer = isRetry; });
    while (!answer->has_value() && answer.use_count() > 1) co_await NextFrame();
    *retries = answer->value_or(false);
}
