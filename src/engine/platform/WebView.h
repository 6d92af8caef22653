#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/Math.h"
#include "engine/objects/Component.h"

class WebView;

// The platform's own view of web pages, which lies above all that the game draws. It reports to the handlers of the
// WebView that asked for the page, in a later frame.
class NativeWebView {
public:
    virtual ~NativeWebView() = default;

    virtual void ClearCache() = 0;
    virtual void SetOptions(bool zooms, bool showsSpinner) = 0;
    virtual void SetFrame(Rect pixels) = 0;  // of the window
    virtual void Load(const std::string& address, Ref<WebView> listener) = 0;
    virtual std::string ShownAddress() const = 0;  // after redirects and the links that the player followed
    virtual void AddJavaScript(const std::string& script) = 0;
    virtual void EvaluateJavaScript(const std::string& script) = 0;
    virtual void Hide(float seconds) = 0;
};

// Shows a web page in the rectangle of its object. Linux has no native view: ask IsSupported first, and take the
// player's browser otherwise (Device::OpenAddress). A page that is loaded all the same ends in onPageError.
class WebView : public Component {
public:
    static bool IsSupported();
    static void SetNativeView(std::shared_ptr<NativeWebView> view);  // until the engine is reset

    NativeWebView& Native() const;
    void Load(const std::string& address) { Native().Load(address, this); }
    void UpdateFrame();  // after the rectangle has moved

    // Whether the page on show has the scheme, host and port of this address.
    bool ShowsSiteOf(const std::string& address) const;

    std::function<void(int status)> onPageFinished;
    std::function<void(int code, const std::string& message)> onPageError;
    std::function<void(const std::string& message)> onMessage;  // any page can send one: ask ShowsSiteOf
    std::function<bool()> onShouldClose;                        // the page asks; true lets it

protected:
    void OnDisable() override { Native().Hide(0); }
};
