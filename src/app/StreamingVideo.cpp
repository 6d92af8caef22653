#include "app/StreamingVideo.h"

#include <algorithm>
#include <utility>

#include "assets/AssetbundleManager.h"
#include "assets/download/WebRequestUnit.h"
#include "core/platform/QORCommon.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/VideoUrl.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "engine/network/HttpRequest.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/sound/VideoPlayer.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/ServerReach.h"
#include "sound/SoundManager.h"
#include "ui/Fading.h"
#include "ui/SimpleLoading.h"

COMPONENT(StreamingVideo);

// Of the rows for this client, the one made for the newest clients.
static std::shared_ptr<ServerStatics::VideoUrl> VideoUrlOf(const std::string& fileName) {
    std::shared_ptr<ServerStatics::VideoUrl> best;
    for (const auto& [id, row] : Statics::Instance().video_url) {
        if (row->name != fileName || !row->CheckEnabled()) continue;
        if (!best || QORCommon::CheckVersion(row->min_version, best->min_version) > 0) best = row;
    }
    return best;
}

Ref<StreamingVideo> StreamingVideo::Create() {
    const auto plan = Template::Load(VIDEO_PREFAB_PATH);
    return plan ? plan->Instantiate<StreamingVideo>() : nullptr;
}

void StreamingVideo::Describe(Fields& field) { FIELDS(field, _video, _bg, BTN_skip, _txtSubtitle); }

// Beginning

void StreamingVideo::PlayVideo(std::string fileName, Callback onEnd, bool fadesInAndOut, bool destroysAtEnd, int width,
                               int height, float bgAlpha, ESHOW_TYPE showType, bool enableSkipButton) {
    _callback = std::move(onEnd);
    _bFadeInOutOption = fadesInAndOut;
    _bDestroyVideoEnd = destroysAtEnd;
    _scale = {float(width) / VideoPlayer::WIDTH, float(height) / VideoPlayer::HEIGHT, 1};
    _bgAlpha = bgAlpha;
    _showType = showType;
    _enableSkipButton = enableSkipButton;
    _isVideoReady = false;
    IsVideoShowing = true;
    BTN_skip->gameObject->SetActive(false);
    _video->transform->SetLocalScale(showType == ESHOW_TYPE::scale ? Vector3() : _scale);
    _bg->color.a = 0;
    _playing = StartRoutine(Co_PlayVideo(std::move(fileName)));
}

Routine StreamingVideo::Co_PlayVideo(std::string fileName) {
    if (_bFadeInOutOption) Tween::Fade(*_bg, 1, FADE_SECONDS).Ease(EEase::LINEAR);
    co_await Seconds(_bFadeInOutOption ? FADE_SECONDS : 0);

    _touchesWait = SimpleLoading::Show();
    std::string path;
    if (Text::Contains(fileName, "VideoClips/")) {
        path = Files::FindContent(fileName).value_or(fileName);
    } else if (const auto row = VideoUrlOf(fileName)) {
        path = Text::Format("{0}/id{1}_{2}", Files::SaveFolder(), row->id, Files::SafeName(fileName));
        if (!Files::Exists(path)) co_await Co_Download(row->GetUrlPath(), path, fileName);
        if (!Files::Exists(path)) co_return OnVideoEnd();
    } else {
        Log::Error("[ERR] no video_url statics");
        co_return OnVideoEnd();
    }

    Open(path, fileName);
    co_await Until([this] { return _isVideoReady; });
    _touchesWait.Release();
    if (!_bFadeInOutOption) _bg->color.a = _bgAlpha;
    Enter();
    co_await Seconds(1);
    if (_enableSkipButton) Fading::Show(*BTN_skip->gameObject);
}

Routine StreamingVideo::Co_Download(std::string address, std::string path, std::string fileName) {
    constexpr double LONGEST_SECONDS = 60;
    HttpRequest request(std::move(address));
    request.SetTimeLimit(LONGEST_SECONDS);
    WebRequestUnit::SendForFile(request);
    // Whoever has just waited for the same server in vain doesn't wait as long once more.
    const double patientUntil = Time::real + ServerReach::PATIENCE;
    const auto isHopeless = [&] {
        return request.Status() == 0 && Time::real > patientUntil && AssetbundleManager::Instance().HasMissedLast();
    };
    co_await Until([&] { return request.IsDone() || isHopeless(); });
    if (!request.IsSuccess()) Log::Info("video load fail : " + fileName);
    else if (!Files::Write(path, request.Body())) Log::Info("no video file : " + path);
}

void StreamingVideo::Open(const std::string& path, const std::string& fileName) {
    _video->onEnd = [this] { OnVideoEnd(); };
    _video->onPrepared = [this] { _isVideoReady = true; };
    _video->onError = [this, path, fileName](const std::string& message) {
        Log::Info("video open fail : " + fileName + " : " + message);
        if (path.starts_with(Files::SaveFolder())) Files::Remove(path);  // so that it is fetched again
        OnVideoEnd();
    };
    _video->isMuted = !SoundManager::Instance().IsBGMOn();
    _video->Open(path);
}

void StreamingVideo::Enter() {
    if (_showType == ESHOW_TYPE::scale) ScaleVideoScene({}, _scale, ENTRANCE_SECONDS);
    if (_showType == ESHOW_TYPE::side) MoveVideoScene(-float(Screen::Width()), 0, ENTRANCE_SECONDS);
    _video->Play();
    isStartedSubtitleSync = true;
}

void StreamingVideo::MoveVideoScene(float fromX, float toX, float seconds, Callback onArrived) {
    Tween::Kill(*_video->transform);
    _video->transform->SetLocalPosition({fromX, 0, 0});
    Tween::MoveLocalX(*_video->transform, toX, seconds).OnComplete(std::move(onArrived));
}

void StreamingVideo::ScaleVideoScene(Vector3 from, Vector3 to, float seconds, Callback onArrived) {
    Tween::Kill(*_video->transform);
    _video->transform->SetLocalScale(from);
    Tween::Scale(*_video->transform, to, seconds).OnComplete(std::move(onArrived));
}

// While it plays

void StreamingVideo::Pause() { _video->SetPaused(true); }
void StreamingVideo::Resume() { _video->SetPaused(false); }

void StreamingVideo::SetSubtitle(std::vector<SubtitleInfo> subtitles) {
    _subtitleInfoArr = std::move(subtitles);
    _subtitleIndex = 0;
    _txtSubtitle->gameObject->Parent()->SetActive(false);
}

void StreamingVideo::Update() {
    if (!isStartedSubtitleSync || _subtitleIndex >= _subtitleInfoArr.size()) return;
    const SubtitleInfo& line = _subtitleInfoArr[_subtitleIndex];
    GameObject& strip = *_txtSubtitle->gameObject->Parent();
    if (_video->Position() >= line.BeginSec && !strip.IsActive()) {
        _txtSubtitle->SetText(ProjectExtensions::Locale(line.TextLocale));
        Fading::Show(strip);
    }
    if (_video->Position() >= line.EndSec) {
        Fading::Hide(strip);
        ++_subtitleIndex;
    }
}

void StreamingVideo::OnButtonEvent(Button&) { Exit(false); }

bool StreamingVideo::TakeBackKey() {
    const auto film = GameObject::FindComponent<StreamingVideo>();
    if (!film || !film->IsVideoShowing) return false;
    if (film->isStartedSubtitleSync && film->BTN_skip->gameObject->IsActive()) film->Exit(false);
    return true;
}

// Ending

void StreamingVideo::OnVideoEnd() {
    _touchesWait.Release();
    if (_bDestroyVideoEnd) return FadeOut(_bFadeInOutOption ? FADE_SECONDS : QUICK_FADE_SECONDS);
    _playing.Stop();
    Pause();
    CallBack();
}

void StreamingVideo::Exit(bool exitNow) {
    if (!exitNow) return FadeOut(FADE_SECONDS);
    _touchesWait.Release();
    _playing.Stop();
    _video->Close();
    CallBack();
    GameObject::Destroy(gameObject);
}

void StreamingVideo::FadeOut(float seconds) {
    const float pictureSeconds = std::min(seconds, PICTURE_FADE_SECONDS);
    _touchesWait.Release();
    _playing.Stop();
    isStartedSubtitleSync = false;
    Fading::Hide(*BTN_skip->gameObject, pictureSeconds);
    Fading::Hide(*_txtSubtitle->gameObject->Parent(), pictureSeconds);
    _video->FadeOut(pictureSeconds);
    Tween::Kill(*_bg);
    Tween::Fade(*_bg, 0, seconds).OnComplete([this] { Exit(true); });
}

void StreamingVideo::CallBack() {
    if (const auto callback = std::exchange(_callback, nullptr)) callback();
    IsVideoShowing = false;
}
