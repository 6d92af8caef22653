#include "tools/journey/Inspection.h"

#include <algorithm>
#include <cmath>
#include <regex>

#include "engine/drawing/Mask.h"
#include "engine/drawing/Screen.h"
#include "engine/files/MissingContent.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/values/Text.h"

namespace {

constexpr float LEEWAY = 3;             // units, or pixels at the screen's edge
constexpr float AIR_IN_A_LINE = 0.15f;  // the part of its height above the letters, and again below them

bool IsVisible(const Graphic& graphic) {
    constexpr float FAINT = 0.05f;
    const Vector3 scale = graphic.transform->Scale();
    if (!graphic.IsActiveAndEnabled() || std::abs(scale.x * scale.y) < FAINT * FAINT) return false;
    float alpha = graphic.color.a;
    for (const Transform* place = &*graphic.transform; place; place = place->Parent()) {
        if (const auto group = place->gameObject->GetComponent<CanvasGroup>()) alpha *= group->alpha;
        if (const auto canvas = place->gameObject->GetComponent<Canvas>(); canvas && !canvas->IsEnabled()) return false;
    }
    return alpha > FAINT && graphic.gameObject->GetComponentInParent<Canvas>();
}

std::string NameOf(const Graphic& graphic) {
    const Transform* parent = graphic.transform->Parent();
    return (parent ? parent->gameObject->name + "/" : "") + graphic.gameObject->name;
}

// How far the inner one sticks out, sideways and upright.
Vector2 Excess(const Rect& inner, const Rect& outer) {
    return {std::max(outer.x - inner.x, inner.Right() - outer.Right()),
            std::max(outer.y - inner.y, inner.Top() - outer.Top())};
}

Rect AreaOfLetters(const Label& label) {
    Vector2 low(INFINITY, INFINITY), high(-INFINITY, -INFINITY);
    for (int place = 0, end = Text::Length(label.GetText()); place <= end; ++place) {
        const Rect caret = label.CaretAt(place);
        const float air = caret.height * AIR_IN_A_LINE;
        low = {std::min(low.x, caret.x), std::min(low.y, caret.y + air)};
        high = {std::max(high.x, caret.x), std::max(high.y, caret.Top() - air)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Only Latin words: a long Korean one may break after any syllable.
bool BreaksAWord(const Label& label) {
    const std::string& text = label.GetText();
    const auto isLetter = [&](size_t at) { return std::isalnum(static_cast<unsigned char>(text[at])); };
    for (size_t at = 1; at < text.size(); ++at) {
        if (!isLetter(at - 1) || !isLetter(at)) continue;
        const int place = Text::Length(std::string_view(text).substr(0, at));
        if (label.CaretAt(place).Top() <= label.CaretAt(place - 1).Center().y) return true;
    }
    return false;
}

class Inspector {
public:
    explicit Inspector(bool mayWaitOutside) : _mayWaitOutside(mayWaitOutside) {}

    Inspection::Faults Inspect(const std::vector<Ref<Graphic>>& graphics) {
        for (const auto& graphic : graphics) {
            if (!IsVisible(*graphic)) continue;
            if (const auto label = Cast<Label>(graphic); label && !label->GetText().empty()) InspectText(*label);
            if (const auto image = Cast<Image>(graphic)) InspectPicture(*image);
        }
        return _faults;
    }

private:
    void InspectText(const Label& label) {
        static const std::regex unfinished(R"(\b[A-Z][A-Z0-9]*(_[A-Z0-9]+)+\b|\{\w+\})");
        const std::string& text = label.GetText();
        const std::string name = NameOf(label) + " \"" + Text::Replace(text, "\n", " ") + "\"";
        if (std::regex_search(text, unfinished)) _faults.push_back(name + Inspection::SHOWS_KEY);
        if (BreaksAWord(label)) _faults.push_back(name + " breaks a word");
        if (label.cuts && label.FittingLength() < Text::Length(text)) return _faults.push_back(name + " is cut");

        const Rect letters = AreaOfLetters(label);
        const Vector2 excess = Excess(letters, label.GetRect().GetRect());
        if (excess.x > LEEWAY || excess.y > LEEWAY)
            _faults.push_back(Text::Format("{0} leaves its box by {1} units {2}", name,
                                           int(std::max(excess.x, excess.y)),
                                           excess.x > excess.y ? "sideways" : "upright"));
        InspectPlace(label, letters, name);
    }

    // Scenery and rays may reach beyond the screen; frames, which are sliced, and buttons may not.
    void InspectPicture(const Image& image) {
        const bool isPlainWhite = !image.sprite && !image.material && image.color == Color();
        const bool isVeil = image.GetRect().Size().x >= Screen::DESIGN_WIDTH * 0.75f;
        if (isPlainWhite && !isVeil) _faults.push_back(NameOf(image) + " has no picture");
        if (image.sprite && (image.mode == Image::EMode::SLICED || image.GetComponent<Button>()))
            InspectPlace(image, image.GetRect().GetRect(), NameOf(image));
    }

    void InspectPlace(const Graphic& graphic, const Rect& area, const std::string& name) {
        const auto canvas = graphic.gameObject->GetComponentInParent<Canvas>();
        if (canvas->Root().standsInWorld || graphic.gameObject->GetComponentInParent<Mask>()) return;
        const Vector2 a = canvas->WorldToScreen(graphic.transform->WorldPoint(Vector2(area.x, area.y)));
        const Vector2 b = canvas->WorldToScreen(graphic.transform->WorldPoint(Vector2(area.Right(), area.Top())));
        const Rect shown(std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y));
        const Rect screen(0, 0, float(Screen::Width()), float(Screen::Height()));

        const Vector2 excess = Excess(shown, screen);
        const bool isOutside = excess.x >= shown.width - LEEWAY || excess.y >= shown.height - LEEWAY;
        const bool isBand = dynamic_cast<const Image*>(&graphic) && Excess(screen, shown).x <= LEEWAY;
        if (std::max(excess.x, excess.y) <= LEEWAY || isBand || (isOutside && _mayWaitOutside)) return;
        _faults.push_back(Text::Format("{0} leaves the screen by {1} pixels", name, int(std::max(excess.x, excess.y))));
    }

    bool _mayWaitOutside;
    Inspection::Faults _faults;
};

}  // namespace

Inspection::Faults Inspection::Of(const Component& popupOrPanel) {
    return Inspector(false).Inspect(popupOrPanel.gameObject->GetComponentsInChildren<Graphic>());
}

Inspection::Faults Inspection::OfScreen() { return Inspector(true).Inspect(GameObject::FindComponents<Graphic>()); }

Inspection::Faults Inspection::OfLog(const std::vector<Log::Line>& lines) {
    Faults faults;
    for (const Log::Line& line : lines) {
        const bool namesALack = line.text.starts_with(MissingContent::WARNING) || line.text.starts_with("no ");
        if (line.level == ELog::WARNING ? namesALack : line.level != ELog::LOG) faults.push_back(line.text);
    }
    return faults;
}
