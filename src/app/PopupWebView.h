#pragma once

#include <functional>
#include <string>

#include "ui/popup/QorPopup.h"

class Button;
class Image;
class Label;
class WebView;

// Shows a web page inside the game: terms, the details of an event, the form of the customer service.
//
// Whoever has a script for the page shows the popup themselves: S_JAVASCRIPT is added once the page has loaded, then
// S_JAVASCRIPT_FUNCTION is evaluated. Scripts carry the player's data, so only pages of S_URL's own site get them.
class PopupWebView : public QorPopup {
public:
    enum class EParam { S_URL, S_JAVASCRIPT, S_JAVASCRIPT_FUNCTION };

    // Where no page can be shown in the game it opens in the player's browser, and onClosed runs at once.
    static void OpenPopup(const std::string& url, bool isTopLayer, std::function<void()> onClosed);
    static bool IsNotSupportedOS();

    void Describe(Fields& field) override;
    void OnButtonEvent(Button& button) override;
    void OnApplicationPause(bool paused) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void LastOpen() override;
    void PrevClose() override;

private:
    void OnPageFinished();
    void OnPageError(const std::string& message);

    static constexpr float HIDE_SECONDS = 0.4f, REFIT_DELAY_SECONDS = 0.01f;

    Ref<Image> IMG_check;
    Ref<Button> BTN_right, BTN_left, BTN_check;
    Ref<Label> TXT_left, TXT_loading;
    Ref<WebView> _webView;
    std::string _willApplyJavascript;
};
