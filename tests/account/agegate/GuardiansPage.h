#pragma once

#include <string>

#include "engine/platform/WebView.h"

// The web page on which a child's guardian confirms; the test plays its part.
struct GuardiansPage : NativeWebView {
    void Load(const std::string& loaded, Ref<WebView> listener) override {
        address = loaded;
        view = listener;
    }
    void Send(const std::string& message) const { view->onMessage(message); }
    std::string ShownAddress() const override { return address; }
    void SetFrame(Rect pixels) override { frame = pixels; }
    void Hide(float) override { view = nullptr; }

    void ClearCache() override {}
    void SetOptions(bool, bool) override {}
    void AddJavaScript(const std::string&) override {}
    void EvaluateJavaScript(const std::string&) override {}

    std::string address;
    Rect frame;
    Ref<WebView> view;  // null while nothing is shown
};
