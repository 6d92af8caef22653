#pragma once

#include <functional>
#include <future>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"

class Camera;
class GifWriter;
class HttpRequest;

// Records the world map for a few seconds: an animated picture, and a still one of its first frame. Hands both to the
// share service, which answers with a link. The world map sets it up.
//
//   recorder.Capture(5, [](const std::string& gifPath, const std::string& pngPath) { ... });
class HvnGifManager : public QORBehaviour {
public:
    // Both are empty after a recording that was cancelled or couldn't be saved.
    using CaptureCallback = std::function<void(const std::string& gifPath, const std::string& pngPath)>;
    // None when the player has given up; empty when the service gave no link.
    using UploadCallback = std::function<void(const std::optional<std::string>& shareUrl)>;

    static HvnGifManager& Instance();

    void Init(int inWidth, int inHeight, int inFramePerSec, std::string inGifPath, std::string inPngPath,
              std::vector<Ref<Camera>> inCameraList);  // in the order of drawing; cancels a recording
    const std::string& GifPath() const { return _gifPath; }

    void Capture(float inPlayTime, CaptureCallback inCallback);  // seconds
    void Stop();                                                 // keeps what there is
    void Cancel();
    bool IsCapturing() const { return bool(_gifEncoder); }
    float Progress() const;  // 0 to 1

    // Tries as often as the player wants.
    void Upload(UploadCallback inCallback, const std::string& inLocalGifPath, const std::string& inLocalPngPath,
                const std::string& inHtmlTemplate, const std::string& inUrl);

    HvnGifManager();
    ~HvnGifManager() override;

protected:
    void OnDisable() override { Cancel(); }

private:
    static constexpr int USUAL_FRAMES_PER_SEC = 10;
    static constexpr double LONGEST_STALL = 15;  // seconds in which nothing moves, all in all

    Routine Record();
    void TakeFrame(bool isFirst);
    bool Save();
    void End();

    Routine Co_Upload(UploadCallback callback, std::string body, std::string url);
    static Routine Co_Send(std::shared_ptr<HttpRequest> request);
    static Routine Co_AskForRetry(int status, std::shared_ptr<bool> retries);

    int _width = 0, _height = 0, _framePerSec = USUAL_FRAMES_PER_SEC;
    std::string _gifPath, _pngPath;
    std::vector<Ref<Camera>> _cameraList;

    std::unique_ptr<GifWriter> _gifEncoder;  // while it records
    std::future<bool> _isPngSaved;
    double _time = 0;  // of its beginning
    float _playTime = 0;
    CaptureCallback _callback;
    RoutineHandle _recording;
};
