#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/SubtitleInfo.h"
#include "core/QORBehaviour.h"
#include "engine/Math.h"
#include "ui/SimpleLoading.h"

class Button;
class Image;
class Label;
class VideoPlayer;

// A film over the whole screen, with subtitles and a button to skip it. One player is made for each film:
//
//   if (const auto player = StreamingVideo::Create()) player->PlayVideo(StreamingVideo::VideoName_RobotCleaner, goOn);
//
// A film comes from the content network once, by the table "video_url", and is kept on the device. The callback comes
// exactly once, also when the film is skipped or can't be had.
class StreamingVideo : public QORBehaviour {
public:
    enum class ESHOW_TYPE { none, side, scale };  // it is simply there, slides in from the left, or grows
    using Callback = std::function<void()>;

    static constexpr const char* VIDEO_PREFAB_PATH = "Prefabs/StreamingVideo";
    static constexpr const char* VideoName_OccupyNooklingsOpening = "OccupyNooklingsOpening.mp4";
    static constexpr const char* VideoName_RobotCleaner = "RobotCleanerOpening.mp4";
    static constexpr const char* VideoName_Seson02IntroMovie = "Seson02IntroMovie.mp4";
    static constexpr const char* VideoName_ZarUzuzid = "icy_night_intro.mp4";
    static constexpr const char* VideoName_ZarUzuzid2 = "icy_night_intro2.mp4";
    static constexpr const char* VideoName_DiradAdizuz = "DiradAdizuzOpening.mp4";
    static constexpr const char* VideoName_CoffeeCave_Normal = "coffee_normal.mp4";
    static constexpr const char* VideoName_CoffeeCave_Caffeine = "coffee_caffeine.mp4";

    static Ref<StreamingVideo> Create();  // null without its template

    void SetSubtitle(std::vector<SubtitleInfo> subtitles);  // in the order of their times
    void PlayVideo(std::string fileName, Callback onEnd, bool fadesInAndOut = true, bool destroysAtEnd = true,
                   int width = 1136, int height = 640, float bgAlpha = 1, ESHOW_TYPE showType = ESHOW_TYPE::none,
                   bool enableSkipButton = true);
    void Pause();
    void Resume();
    void Exit(bool exitNow);  // otherwise after a second's fade

    void MoveVideoScene(float fromX, float toX, float seconds, Callback onArrived = {});
    void ScaleVideoScene(Vector3 from, Vector3 to, float seconds, Callback onArrived = {});

    static bool TakeBackKey();  // skips the film that is showing, as its button does; false when there is none

    bool IsVideoShowing = false;                               // from PlayVideo until the callback
    bool HasEntered() const { return isStartedSubtitleSync; }  // its picture is there, until it begins to fade

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void Update() override;

private:
    static constexpr float FADE_SECONDS = 1, QUICK_FADE_SECONDS = 0.1f, ENTRANCE_SECONDS = 0.25f;
    static constexpr float PICTURE_FADE_SECONDS = 0.4f;  // at most, while the veil behind it goes on fading

    Routine Co_PlayVideo(std::string fileName);
    Routine Co_Download(std::string address, std::string path, std::string fileName);
    void Open(const std::string& path, const std::string& fileName);
    void Enter();
    void OnVideoEnd();
    void FadeOut(float seconds);
    void CallBack();

    Ref<VideoPlayer> _video;
    Ref<Image> _bg;
    Ref<Button> BTN_skip;
    Ref<Label> _txtSubtitle;

    Callback _callback;
    RoutineHandle _playing;
    Vector3 _scale{1, 1, 1};
    ESHOW_TYPE _showType = ESHOW_TYPE::none;
    float _bgAlpha = 1;
    bool _bFadeInOutOption = true, _bDestroyVideoEnd = true, _enableSkipButton = true;
    bool _isVideoReady = false;
    SimpleLoading::Hold _touchesWait;  // until it is

    std::vector<SubtitleInfo> _subtitleInfoArr;
    size_t _subtitleIndex = 0;
    bool isStartedSubtitleSync = false;
};
