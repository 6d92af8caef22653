#include "engine/platform/WebView.h"

#include "engine/Single.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"

COMPONENT(WebView);

namespace {

class AbsentWebView : public NativeWebView {
public:
    void ClearCache() override {}
    void SetOptions(bool, bool) override {}
    void SetFrame(Rect) override {}
    void Load(const std::string&, Ref<WebView> listener) override {
        // The handler is looked up when the delayed call runs, so it may also be set after Load.
        listener->Invoke(0, [listener] {
            if (listener->onPageError) listener->onPageError(-1, "not supported");
        });
    }
    std::string ShownAddress() const override { return ""; }
    void AddJavaScript(const std::string&) override {}
    void EvaluateJavaScript(const std::string&) override {}
    void Hide(float) override {}
};

struct InstalledWebView {
    std::shared_ptr<NativeWebView> view;
};

// "https://example.com" of "https://Example.com/help?id=1"; "" for what is no web address.
std::string SiteOf(const std::string& address) {
    const std::string lower = Text::ToLower(address);
    for (const std::string_view scheme : {"https://", "http://"})
        if (lower.starts_with(scheme)) return lower.substr(0, lower.find_first_of("/\\?#", scheme.size()));
    return "";
}

}  // namespace

bool WebView::IsSupported() { return Single<InstalledWebView>().view != nullptr; }
void WebView::SetNativeView(std::shared_ptr<NativeWebView> view) { Single<InstalledWebView>().view = std::move(view); }

NativeWebView& WebView::Native() const {
    return IsSupported() ? *Single<InstalledWebView>().view : Single<AbsentWebView>();
}

void WebView::UpdateFrame() {
    const Rect area = GetComponent<RectTransform>()->WorldRect();
    const auto canvas = gameObject->GetComponentInParent<Canvas>();
    const auto camera = canvas ? canvas->GetCamera() : nullptr;
    if (!camera) return Native().SetFrame(area);  // such a canvas is laid out in pixels
    // Two opposite corners are converted, and the size is their difference, so the camera's scale
    // applies to it as well.
    const auto low = camera->WorldToScreen({area.x, area.y, 0});
    const auto high = camera->WorldToScreen({area.x + area.width, area.y + area.height, 0});
    Native().SetFrame({low.x, low.y, high.x - low.x, high.y - low.y});
}

bool WebView::ShowsSiteOf(const std::string& address) const {
    const std::string site = SiteOf(address);
    // Without the first test, an address that isn't a web address would match a view that shows no
    // page, as both sites are empty.
    return !site.empty() && site == SiteOf(Native().ShownAddress());
}
