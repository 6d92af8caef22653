#include "core/ExtensionMethod.h"

#include <algorithm>

#include "assets/UrlImageLoader.h"
#include "data/statics/Systems.h"
#include "engine/FieldsText.h"
#include "engine/Image.h"
#include "engine/Log.h"
#include "engine/MeshRenderer.h"
#include "engine/Numbers.h"
#include "engine/Text.h"
#include "world/IsoConfig.h"
#include "world/TileIndexer.h"

namespace {

bool HoldsOrAll(const std::set<std::string>& names, const std::string& name) {
    return names.contains("all") || names.contains("ALL") || names.contains(name);
}

// Control and format characters, halves of pairs (so all of the emoji planes), private and unassigned ones, and
// marks that enclose another character.
bool HasNoPlaceInNames(char16_t unit) {
    struct Range { char16_t first, last; };
    static constexpr Range RANGES[] = {
        {0x0000, 0x001F}, {0x007F, 0x009F}, {0x00AD, 0x00AD}, {0x0488, 0x0489}, {0x0600, 0x0605}, {0x061C, 0x061C},
        {0x06DD, 0x06DD}, {0x070F, 0x070F}, {0x0890, 0x0891}, {0x08E2, 0x08E2}, {0x180E, 0x180E}, {0x1ABE, 0x1ABE},
        {0x200B, 0x200F}, {0x202A, 0x202E}, {0x2060, 0x206F}, {0x20DD, 0x20E0}, {0x20E2, 0x20E4}, {0xA670, 0xA672},
        {0xD800, 0xF8FF}, {0xFEFF, 0xFEFF}, {0xFFF0, 0xFFFB}, {0xFFFE, 0xFFFF},
    };
    for (const Range& range : RANGES)
        if (unit >= range.first && unit <= range.last) return true;
    return false;
}

// What an image waits for. A list shows another friend in the same image before the first one's picture is there.
class AwaitedPicture : public Component {
public:
    std::string address;
};

}

bool ExtensionMethod::IsNullOrEmpty(std::string_view text) {
    return text.empty() || Text::EqualsIgnoringCase(text, "null") || Text::EqualsIgnoringCase(text, "none");
}

int ExtensionMethod::IntValue(std::string_view text) { return Text::ParseInt(text).value_or(0); }
std::int64_t ExtensionMethod::LongValue(std::string_view text) { return Text::ParseLong(text).value_or(0); }
float ExtensionMethod::FloatValue(std::string_view text) { return Text::ParseFloat(text).value_or(0); }
double ExtensionMethod::DoubleValue(std::string_view text) { return Text::ParseDouble(text).value_or(0); }
bool ExtensionMethod::BoolValue(std::string_view text) { return Text::ParseBool(text).value_or(false); }

Vector2 ExtensionMethod::ConvertToVector2(std::string_view text) {
    const auto parts = Text::Split(text, ',');
    return parts.size() == 2 ? Vector2{FloatValue(parts[0]), FloatValue(parts[1])} : Vector2{};
}

Vector3 ExtensionMethod::ConvertToVector3(std::string_view text) {
    const auto parts = Text::Split(text, ',');
    return parts.size() == 3 ? Vector3{FloatValue(parts[0]), FloatValue(parts[1]), FloatValue(parts[2])} : Vector3{};
}

std::string ExtensionMethod::Get(const SystemsTable& systems, std::string_view key, std::string_view otherwise) {
    const auto row = systems.Get(key);
    return row ? row->value : std::string(otherwise);
}

int ExtensionMethod::Get(const SystemsTable& systems, std::string_view key, int otherwise) {
    const auto row = systems.Get(key);
    return row ? IntValue(row->value) : otherwise;
}

float ExtensionMethod::Get(const SystemsTable& systems, std::string_view key, float otherwise) {
    const auto row = systems.Get(key);
    return row ? FloatValue(row->value) : otherwise;
}

bool ExtensionMethod::CheckMarket(const std::set<std::string>& markets, const std::string& market) {
    return HoldsOrAll(markets, market);
}

bool ExtensionMethod::CheckCountry(const std::set<std::string>& countries, const std::string& country) {
    return HoldsOrAll(countries, country);
}

std::string ExtensionMethod::Short(std::string_view text, int length) {
    return Text::Length(text) <= length ? std::string(text) : Text::Cut(text, 0, length - 2) + "...";
}

std::string ExtensionMethod::RemoveEmoji(std::string_view text) {
    std::u16string units = Text::ToUnits(text);
    std::erase_if(units, HasNoPlaceInNames);
    return Text::FromUnits(units);
}

Transform* ExtensionMethod::GetChildWith(Transform& node, std::string_view name) {
    if (node.gameObject->name == name) return &node;
    for (int i = 0; i < node.ChildCount(); ++i)
        if (Transform* found = GetChildWith(*node.Child(i), name)) return found;
    return nullptr;
}

static void CollectNames(const Transform& node, std::string_view part, bool omitsPart, std::vector<std::string>& names) {
    if (Text::Contains(node.gameObject->name, part)) {
        const std::string name = omitsPart ? Text::Replace(node.gameObject->name, part, "") : node.gameObject->name;
        if (std::ranges::find(names, name) == names.end()) names.push_back(name);
    }
    for (int i = 0; i < node.ChildCount(); ++i) CollectNames(*node.Child(i), part, omitsPart, names);
}

std::vector<std::string> ExtensionMethod::GetChildNames(const Transform& node, std::string_view part, bool omitsPart) {
    std::vector<std::string> names;
    CollectNames(node, part, omitsPart && !part.empty(), names);
    return names;
}

void ExtensionMethod::CreateMesh(MeshRenderer& holder, float width, float height, MESH_PIVOT pivot, float scale) {
    const float top = (pivot == MESH_PIVOT::Top ? 0 : pivot == MESH_PIVOT::BOTTOM ? height : height / 2) * scale;
    const float side = width / 2 * scale, bottom = top - height * scale;
    holder.corners = {{{-side, top}, {0, 1}, {}}, {{side, top}, {1, 1}, {}},
                      {{-side, bottom}, {0, 0}, {}}, {{side, bottom}, {1, 0}, {}}};
    holder.triangles = {0, 1, 2, 2, 1, 3};
}

void ExtensionMethod::SetTextureWithNewMesh(Transform& node, Ref<Texture> texture, int width, int height) {
    const auto holder = node.gameObject->GetComponent<MeshRenderer>();
    if (!holder) return Log::Warning("[ Warning ] " + node.gameObject->name + " has no MeshRenderer");
    holder->texture = texture;
    CreateMesh(*holder, float(width), float(height), MESH_PIVOT::CENTER);
}

Color ExtensionMethod::SetColor(Color color, std::string_view html) {
    Color parsed;
    return html.starts_with('#') && FieldsText::ReadFloats(std::string(html), &parsed.r, 4) ? parsed : color;
}

Vector3 ExtensionMethod::ConvertToIsoPosition(Vector2 tile) {
    return {tile.x * IsoConfig::SNAP_SIZE_ON_ISO, 0, tile.y * IsoConfig::SNAP_SIZE_ON_ISO};
}

Vector3 ExtensionMethod::ConvertToIsoPosition(TileIndexer tile) {
    return ConvertToIsoPosition(Vector2(float(tile.x), float(tile.y)));
}

TileIndexer ExtensionMethod::ConvertToIndex(Vector3 isoPosition) {
    return ConvertToIndex(Vector2(isoPosition.x, isoPosition.z) / IsoConfig::SNAP_SIZE_ON_ISO);
}

TileIndexer ExtensionMethod::ConvertToIndex(Vector2 tile) {
    return {Numbers::RoundToInt(tile.x), Numbers::RoundToInt(tile.y)};
}

// The ground is seen from 30 degrees above, along a diagonal of its tiles.
Vector3 ExtensionMethod::ConvertToWorldPosition(TileIndexer tile, float height) {
    constexpr float DIAGONAL = 0.70710678f, SINE = 0.5f, COSINE = 0.8660254f;
    const Vector3 place = ConvertToIsoPosition(tile);
    return {(place.x - place.z) * DIAGONAL, (place.x + place.z) * DIAGONAL * SINE + height * COSINE};
}

void ExtensionMethod::SetUrlImage(Ref<Image> image, const std::string& address, bool showsDefault, int downloadLimit,
                                  bool isMasked) {
    const auto awaited = image->gameObject->GetOrAddComponent<AwaitedPicture>();
    awaited->address = address;
    const auto show = [image, awaited, address](const std::string& loaded, Ref<Texture> picture) {
        if (!picture || !image || awaited->address != address) return UrlImageLoader::Instance().ReturnToPool(loaded);
        if (loaded != address) return;
        const Rect all(0, 0, float(picture->Width()), float(picture->Height()));
        image->sprite = Sprite::Create(picture, all, {0, 0});
    };
    UrlImageLoader::Instance().GetImage(address, image->gameObject, show, showsDefault, downloadLimit, isMasked);
}
