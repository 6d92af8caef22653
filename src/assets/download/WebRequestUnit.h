#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/network/HttpRequest.h"

namespace ServerStatics {
struct DataUrl;
}

// The transfer of one bundle or data file, from the content network or from the game's own content.
class WebRequestUnit {
public:
    static constexpr const char* ERROR_KEY = "<Error>";  // begins the storage service's error document

    // With headOrGet only the size is asked for.
    WebRequestUnit(std::string path, bool headOrGet, bool isBuiltIn);
    WebRequestUnit(std::string address, bool headOrGet, std::shared_ptr<ServerStatics::DataUrl> row, bool isBuiltIn);

    static std::string AddressOfBundle(std::string_view path, bool isBuiltIn);
    static bool IsBundle(const std::string& bytes);  // a whole and undamaged one
    static void SendForFile(HttpRequest& request);   // fails when the server falls silent, however long it took

    void Send(std::uint64_t startByte = 0);  // again, after a failure
    bool IsDone() const { return _request.IsDone() || _isRefused; }
    // The status is 2xx, and the body, unless only the size was asked for, is what it should be.
    bool IsSucceed() const { return _request.IsSuccess() && (_headOrGet || CheckDownloadError()); }
    bool CheckDownloadError() const;  // true when there is no error: the body is a bundle, or no error document
    bool IsRefused() const { return _request.Status() / 100 == 4; }  // asking again would not help
    bool IsBuiltIn() const { return _isBuiltIn; }                    // read from the game's own content
    bool mustBeSuccess() const { return !_headOrGet && !_isBuiltIn; }

    float Length() const { return float(_request.ExpectedBytes()); }
    std::uint64_t ReceivedBytes() const { return _request.ReceivedBytes(); }
    const std::string& Data() const { return _request.Body(); }
    std::string TakeData() { return _request.TakeBody(); }  // ask IsSucceed before
    std::string Text() const { return _request.Text(); }
    std::string ErrorText() const;
    std::string AddressForLog() const;  // without the content network's part, which may hold a secret

    const std::string URL;  // the bundle's path; "" for a data file
    const std::string FullURL;
    const std::shared_ptr<ServerStatics::DataUrl> DataUrlInfo;  // null for a bundle

private:
    const bool _headOrGet, _isBuiltIn;
    HttpRequest _request;
    bool _isRefused = false;
    mutable std::optional<bool> _isBodySound;  // reading a whole bundle takes milliseconds
};
