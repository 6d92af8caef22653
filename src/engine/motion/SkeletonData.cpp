/*
 * Builds a figure from the text of a skeleton and offers it to those that show it. The reader goes
 * through the outline from top to bottom, and a line can refer to bones, slots and animations that
 * stand above it, so order in the file matters. A line that throws is logged and reading goes on
 * with the next. Pictures are loaded when all lines are read, and FromText then makes sure of a
 * default skin. The figure is held by a shared pointer, so a skeleton can keep it when the asset
 * goes.
 */
#include "engine/motion/SkeletonData.h"

#include <algorithm>
#include <stdexcept>

#include "engine/Log.h"
#include "engine/files/Resources.h"
#include "engine/motion/ClipReader.h"
#include "engine/motion/SkeletonFigure.h"
#include "engine/values/Text.h"

namespace {

using Figure = SkeletonData::Figure;

// The first match counts; -1 stands for none, so callers must test before they use it as an index.
template <class Part> int IndexByName(const std::vector<Part>& parts, std::string_view name) {
    auto found = std::ranges::find(parts, name, &Part::name);
    return found == parts.end() ? -1 : int(found - parts.begin());
}

// Fills a figure from its file, line by line. Throws what is wrong with one.
class FigureReader {
public:
    FigureReader(Figure& figure, const std::string& name) : _figure(figure), _name(name) {}

    void ReadAll(const Outline& file) {
        // Lines come first, because later ones may replace slots and animations whose pictures are
        // then not needed.
        ReadLines(file);
        for (auto& slot : _figure.slots) LoadPicture(slot.sprite);
        for (auto& skin : _figure.skins)
            for (auto& [plain, own] : skin.sprites) LoadPicture(own);
        for (auto& animation : _figure.animations)
            for (auto& track : animation.clip->tracks)
                for (auto& sprite : track.names) LoadPicture(sprite);
    }

private:
    template <class Call> void Try(const Outline& line, const Call& read) {
        try {
            read();
        } catch (const std::exception& error) {
            Log::Error("line " + std::to_string(line.number) + " of the skeleton " + _name + " " + error.what());
        }
    }

    void ReadLines(const Outline& file) {
        for (const Outline& line : file.below) Try(line, [&] { Read(line); });
    }

    void ReadOther(const std::string& path) {
        // A file that is like itself would be read without end. The count runs over the whole
        // reading, not the depth: the ninth request throws, and the Try around its line lets the
        // rest go on.
        if (++_othersRead > MOST_OTHERS) throw std::runtime_error("is like itself");
        const std::string text = Resources::Text(path + ".skeleton");
        if (text.empty()) throw std::runtime_error("is like \"" + path + "\", which is missing");
        // Goes into the same figure, so the lines after "like" find the other's parts there and
        // can replace them.
        ReadLines(Outline::Read(text));
    }

    void Read(const Outline& line) {
        const std::string& kind = line.Word(0);
        if (line.words.size() < 2) throw std::runtime_error("has no name");
        if (kind == "like") return ReadOther(line.Word(1));
        if (kind == "bone") return ReadBone(line, -1);
        if (kind == "slot") return ReadSlot(line);
        if (kind == "skin") return ReadSkin(line);
        if (kind == "animation") return ReadAnimation(line);
        throw std::runtime_error("is no bone, slot, skin or animation");
    }

    // "10,-20 45": the position, and the degrees if there are any.
    static Figure::Place PlaceIn(const Outline& line, size_t word) {
        Figure::Place place;
        // Leaves the defaults: position 0,0, no rotation and a scale of 1.
        if (line.words.size() <= word) return place;
        auto parts = Text::Split(line.words[word], ",");
        // "1,2,3" is parsed as 1 and 3 here, but its three parts are refused below.
        auto x = Text::ParseFloat(parts[0]), y = Text::ParseFloat(parts.back());
        auto degrees = Text::ParseFloat(line.words.size() > word + 1 ? line.words[word + 1] : "0");
        if (parts.size() != 2 || !x || !y || !degrees) throw std::runtime_error("has no place like \"10,-20 45\"");
        place.position = {*x, *y};
        place.degrees = *degrees;
        return place;
    }

    void ReadBone(const Outline& line, int parent) {
        if (line.Word(0) != "bone") throw std::runtime_error("is no bone");
        int own = _figure.FindBone(line.Word(1));
        if (own < 0) {
            // A new bone is appended before the ones below it are read, so a parent's index is
            // smaller than its children's. PlaceBones depends on that.
            own = int(_figure.bones.size());
            _figure.bones.push_back({line.Word(1), parent, PlaceIn(line, 2)});
        } else if (line.words.size() > 2) {
            // Replaced in place, since slots, children and animations hold its index. The former
            // parent stays even if the line stands under another bone, which might come later in
            // the list.
            _figure.bones[size_t(own)] = {line.Word(1), _figure.bones[size_t(own)].parent, PlaceIn(line, 2)};
        }
        // Also reached for a known bone without a place: "bone body" with "bone tail 0,-10" below
        // it hangs a tail on the body that is there. Each line below has its own Try, so a bad one
        // doesn't lose its neighbours.
        for (const Outline& below : line.below) Try(below, [&] { ReadBone(below, own); });
    }

    void ReadSlot(const Outline& line) {
        const int bone = _figure.FindBone(line.Word(2));
        if (bone < 0) throw std::runtime_error("knows no bone \"" + line.Word(2) + "\"");
        Figure::Slot slot{line.Word(1), bone, line.Word(3), PlaceIn(line, 4)};
        // Keeping the index keeps the drawing order and the tracks of earlier animations that move
        // this slot.
        if (const int earlier = _figure.FindSlot(slot.name); earlier >= 0) _figure.slots[size_t(earlier)] = slot;
        else _figure.slots.push_back(slot);
    }

    void ReadSkin(const Outline& line) {
        Figure::Skin skin{line.Word(1), {}};
        // The first word is the sprite to be replaced, the second the one shown instead.
        for (const Outline& below : line.below) skin.sprites[below.Word(0)] = below.Word(1);
        _figure.skins.push_back(std::move(skin));
    }

    void ReadAnimation(const Outline& line) {
        Figure::Animation animation{MakeOwned<AnimationClip>(), {}};
        animation.clip->name = line.Word(1);
        ClipReader reader(*animation.clip);
        // The other is found before an earlier animation of the same name is erased, so "animation
        // wave 2 like wave" can build on the wave it replaces.
        if (line.Word(3) == "like") {
            auto* other = _figure.FindAnimation(line.Word(4));
            if (!other) throw std::runtime_error("is like none above it");
            reader.Inherit(*other->clip);
        }
        for (const Outline& below : line.below) Try(below, [&] { reader.Read(below); });
        reader.Finish(Text::ParseFloat(line.Word(2)).value_or(0));
        // Tracks that find nothing to move are logged and dropped. For each one kept an entry is
        // added in the same order, so moved[i] belongs to tracks[i]; Move reads the two lists side
        // by side. The exception is thrown just to be logged with its line, and the animation
        // itself is kept.
        std::erase_if(animation.clip->tracks, [&](auto& track) {
            const auto moved = MovedBy(track);
            if (moved.what != Figure::Moved::NOTHING) animation.moved.push_back(moved);
            else
                Try(line,
                    [&] { throw std::runtime_error("has no " + track.value + " of \"" + track.path + "\" to move"); });
            return moved.what == Figure::Moved::NOTHING;
        });
        std::erase_if(_figure.animations, [&](auto& earlier) { return earlier.clip->name == line.Word(1); });
        _figure.animations.push_back(std::move(animation));
    }

    Figure::Moved MovedBy(const AnimationClip::Track& track) const {
        using Moved = Figure::Moved;
        struct Value {
            std::string_view name;
            Moved::EWhat what;
        };
        static constexpr Value OF_BONES[] = {{"position.x", Moved::X},
                                             {"position.y", Moved::Y},
                                             {"rotation.z", Moved::ROTATION},
                                             {"scale.x", Moved::SCALE_X},
                                             {"scale.y", Moved::SCALE_Y}};
        static constexpr Value OF_SLOTS[] = {{"sprite", Moved::SPRITE}, {"color.r", Moved::RED},
                                             {"color.g", Moved::GREEN}, {"color.b", Moved::BLUE},
                                             {"color.a", Moved::ALPHA}, {"alpha", Moved::ALPHA}};
        // A bone and a slot may share a name, and the track's value decides between them: for
        // "arm", rotation.z turns the bone and alpha fades the slot.
        const int bone = _figure.FindBone(track.path), slot = _figure.FindSlot(track.path);
        for (auto& value : OF_BONES)
            if (bone >= 0 && track.value == value.name) return {value.what, bone};
        for (auto& value : OF_SLOTS)
            if (slot >= 0 && track.value == value.name) return {value.what, slot};
        return {Moved::NOTHING, 0};
    }

    // "-" shows nothing.
    void LoadPicture(const std::string& sprite) {
        // A sprite used in several places is loaded once. "-" gets no picture, so Draw finds none
        // and leaves the slot out.
        if (sprite.empty() || sprite == "-" || _figure.pictures.Has(sprite)) return;
        _figure.pictures[sprite].Follow(Resources::Load<Sprite>(sprite));
    }

    static constexpr int MOST_OTHERS = 8;

    Figure& _figure;
    const std::string& _name;
    int _othersRead = 0;
};

Owned<Asset> ReadSkeleton(std::string_view path, std::string text) {
    return SkeletonData::FromText(std::string(path), text);
}

// The constant exists for its initializer, which registers the loader when the program's static
// objects are set up.
[[maybe_unused]] const bool loadsSkeletons =
    Resources::AddLoader<SkeletonData>("skeleton", {".skeleton"}, ReadSkeleton);

}  // namespace

int SkeletonData::Figure::FindBone(std::string_view name) const { return IndexByName(bones, name); }
int SkeletonData::Figure::FindSlot(std::string_view name) const { return IndexByName(slots, name); }

const SkeletonData::Figure::Skin* SkeletonData::Figure::FindSkin(std::string_view name) const {
    int index = IndexByName(skins, name);
    return index < 0 ? nullptr : &skins[size_t(index)];
}

// The result points into the list of animations and is good as long as that list isn't changed;
// Skeleton keeps it from frame to frame together with the figure.
const SkeletonData::Figure::Animation* SkeletonData::Figure::FindAnimation(std::string_view name) const {
    auto found =
        std::ranges::find(animations, name, [](auto& animation) { return std::string_view(animation.clip->name); });
    return found == animations.end() ? nullptr : &*found;
}

Matrix SkeletonData::Figure::Place::ToOuter() const {
    // The turned axes are stretched, so scale works along the bone's own directions: at 90 degrees
    // and scale 2,1 it is the turned right axis that doubles.
    Matrix turned = Matrix::Rotation({0, 0, degrees});
    return {turned.right * scale.x, turned.up * scale.y, turned.forward, position};
}

Ref<SkeletonData> SkeletonData::Load(std::string_view path) { return Resources::Load<SkeletonData>(path); }

Owned<SkeletonData> SkeletonData::FromText(std::string name, std::string_view text) {
    auto read = MakeOwned<SkeletonData>();
    read->name = std::move(name);
    read->_figure = std::make_shared<Figure>();
    FigureReader(*read->_figure, read->name).ReadAll(Outline::Read(text));
    // A skeleton starts with the skin "default" and would warn if there were none. An empty skin
    // replaces no sprites.
    if (!read->_figure->FindSkin("default")) read->_figure->skins.insert(read->_figure->skins.begin(), {"default", {}});
    return read;
}

std::vector<std::string> SkeletonData::AnimationNames() const {
    std::vector<std::string> names;
    for (auto& animation : _figure->animations) names.push_back(animation.clip->name);
    return names;
}

std::vector<std::string> SkeletonData::SkinNames() const {
    std::vector<std::string> names;
    for (auto& skin : _figure->skins) names.push_back(skin.name);
    return names;
}

double SkeletonData::LengthOf(std::string_view animation) const {
    auto* found = _figure->FindAnimation(animation);
    return found ? found->clip->length : 0;
}
