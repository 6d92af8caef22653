/*
 * Turns the JSON document that a step names into what the popup asks for: styled title parts, the
 * style of the time, places and sprite names. ParsePopupData finds the step by RaceId, so the race
 * must be set before it runs. The getters at the end look into the maps that it filled, and a
 * sprite is fetched from the bundle only when it is asked for.
 */
#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Statics.h"
#include "data/statics/offers/SeasonOffer.h"
#include "engine/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/TextAsset.h"
#include "engine/values/Text.h"
#include "shop/offers/SeasonOffer.h"

// Reads the document of the season: the title's words, colours, the names of its pictures. What it leaves out stays as
// the last season had it, but for the places of controls.
//
//   {"text": {"title": {"common": {"size": 34, "shadow": "#57268f"}, "data": [{"text": "KEY", "color": "#ffffff"}]},
//             "event_time": {"size": 20, "color": "#ffffff", "shadow": "#1d5f78"},
//             "cash_count": {"pos": {"x": 14, "y": 96}}},
//    "images": {"common": {"blind_img": "SPRITE"}, "panel_img": [{"id": 1, "name": "SPRITE"}]}}

namespace EventHelper {

// The pictures taken from "common"; other keys there are ignored.
static constexpr const char* PICTURES[] = {"seasonal_item_img", "blind_img", "blind_bg",  "time_bg",
                                           "gauge_bg",          "gauge_bar", "gauge_spr", "gauge_goal"};

// The default is for a missing key: one that is there with an empty text gives the empty text.
static std::string TextOr(const Json& node, std::string_view key, const char* otherwise) {
    return node.Has(key) ? node[key].AsText() : otherwise;
}

static int NumberOr(const Json& node, std::string_view key, int otherwise) {
    return node.Has(key) ? node[key].AsInt() : otherwise;
}

// Value stays empty here; the title's parts get theirs from the caller.
static UITextData StyleOf(const Json& node, int size) {
    constexpr const char* BLACK = "#000000ff";
    return {"", NumberOr(node, "size", size), TextOr(node, "color", BLACK), TextOr(node, "shadow", BLACK)};
}

void SeasonOffer::ParsePopupData() {
    constexpr int TITLE_SIZE = 47, TIME_SIZE = 23, CASH_X = 16, CASH_Y = 120;
    // The first step of the race that names a document speaks for the whole race.
    const auto row = RowFilter::First(Statics::Instance().season_offer, [this](const Step& step) {
        return step.condition_val == RaceId && !ExtensionMethod::IsNullOrEmpty(step.popup_data);
    });
    if (!row) return;
    const auto asset = BundleAsset<TextAsset>(ASSETBUNDLE_KEY(), row->popup_data);
    if (!asset) return Log::Error("ui_data is null");
    const Json document = Json::Parse(asset->text);
    if (!document) return;

    const Json text = document["text"];
    if (const Json title = text["title"]; title.Has("data")) {
        _popupTitleData.clear();
        for (const Json part : title["data"].Items()) {
            // Size and shadow come from "common", words and colour from the part. In the sample
            // above the part gets size 34, shadow #57268f and colour #ffffff. A part without a
            // colour is black, even if "common" has one.
            UITextData style = StyleOf(title["common"], TITLE_SIZE);
            style.Value = part["text"].AsText();
            style.TextColor = StyleOf(part, 0).TextColor;
            _popupTitleData.push_back(style);
        }
    }
    if (const Json time = text["event_time"]) _eventTimeData = StyleOf(time, TIME_SIZE);
    _posData.Clear();
    // A place that gives only an x of 14 becomes 14, 120.
    if (const Json place = text["cash_count"]["pos"])
        _posData.Set("cash_count", {float(NumberOr(place, "x", CASH_X)), float(NumberOr(place, "y", CASH_Y))});

    const Json images = document["images"];
    if (!images) return;
    // Reached only if the document has images; otherwise the former names stay.
    _commonPopupData.Clear();
    for (const char* picture : PICTURES)
        if (images["common"].Has(picture)) _commonPopupData.Set(picture, images["common"][picture].AsText());
    for (const Json panel : images["panel_img"].Items()) {
        // An id of 1 gives "panel_img_1". A panel with a missing or negative id or an empty name
        // is skipped, and of two with the same id the first one stays.
        const std::string key = Text::Format("panel_img_{0}", NumberOr(panel, "id", -1));
        if (NumberOr(panel, "id", -1) >= 0 && !panel["name"].View().empty() && !_commonPopupData.Has(key))
            _commonPopupData.Set(key, panel["name"].AsText());
    }
}

Vector2 SeasonOffer::GetPopupDataUIPosition(std::string_view target) const {
    const Vector2* place = _posData.Find(std::string(target));
    return place ? *place : Vector2(-1, -1);
}

Ref<Sprite> SeasonOffer::GetPopupDataSprite(std::string_view target) const {
    const std::string* name = _commonPopupData.Find(std::string(target));
    // Null for a target that the document didn't name or named with an empty text.
    return name && !name->empty() ? BundleAsset<Sprite>(ASSETBUNDLE_KEY(), *name) : nullptr;
}

}  // namespace EventHelper
