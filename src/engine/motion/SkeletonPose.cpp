/*
 * Works out where a figure's bones stand and draws the pictures on them. Rest, Move and PlaceBones
 * run in this order: places are reset, changed by the animation, then multiplied into matrices
 * that Bone and Draw read. Bones and slots have the same indexes here as in the figure, which is
 * kept alive because skin and sprite names are pointers into it.
 */
#include "engine/motion/SkeletonPose.h"

#include "engine/drawing/DrawList.h"

using Figure = SkeletonData::Figure;

void SkeletonPose::Show(std::shared_ptr<Figure> figure, std::string_view skin) {
    _figure = std::move(figure);
    _skin = _figure ? _figure->FindSkin(skin) : nullptr;
    // Emptied first, so that without a figure the later loops have nothing to do.
    _places.clear();
    _slots.clear();
    _bones.clear();
    if (!_figure) return;
    _places.resize(_figure->bones.size());
    _bones.resize(_figure->bones.size());
    _slots.resize(_figure->slots.size());
    Rest();
    PlaceBones();
}

void SkeletonPose::Rest() {
    for (size_t i = 0; i < _places.size(); ++i) _places[i] = _figure->bones[i].rest;
    for (size_t i = 0; i < _slots.size(); ++i) {
        _slots[i].sprite = &_figure->slots[i].sprite;
        _slots[i].color = {};
    }
}

void SkeletonPose::Move(const Figure::Animation& animation, float moment) {
    using Moved = Figure::Moved;
    for (size_t i = 0; i < animation.moved.size(); ++i) {
        const auto& track = animation.clip->tracks[i];
        const float value = track.curve.At(moment);
        const size_t index = size_t(animation.moved[i].index);
        switch (animation.moved[i].what) {
            // Positions and degrees are added to rest, scales multiply it, colours replace it: x
            // 10 with 5 becomes 15, scale 2 with 0.5 becomes 1.
            case Moved::X: _places[index].position.x += value; break;
            case Moved::Y: _places[index].position.y += value; break;
            case Moved::ROTATION: _places[index].degrees += value; break;
            case Moved::SCALE_X: _places[index].scale.x *= value; break;
            case Moved::SCALE_Y: _places[index].scale.y *= value; break;
            // The curve's value is an index into the names; 1.9 is cut to 1.
            case Moved::SPRITE: _slots[index].sprite = &track.names[size_t(value)]; break;
            case Moved::RED: _slots[index].color.r = value; break;
            case Moved::GREEN: _slots[index].color.g = value; break;
            case Moved::BLUE: _slots[index].color.b = value; break;
            case Moved::ALPHA: _slots[index].color.a = value; break;
            case Moved::NOTHING: break;
        }
    }
}

void SkeletonPose::PlaceBones() {
    for (size_t i = 0; i < _bones.size(); ++i) {  // parents stand before their children
        const int parent = _figure->bones[i].parent;
        _bones[i] = parent < 0 ? _places[i].ToOuter() : _bones[size_t(parent)] * _places[i].ToOuter();
    }
}

const Matrix* SkeletonPose::Bone(std::string_view name) const {
    const int index = _figure ? _figure->FindBone(name) : -1;
    return index < 0 ? nullptr : &_bones[size_t(index)];
}

void SkeletonPose::Draw(DrawList& list, const Matrix& toWorld, Color color) const {
    for (size_t i = 0; i < _slots.size(); ++i) {
        // The skin is asked for the sprite shown now, so it also replaces one that the animation
        // has put there.
        const std::string* inSkin = _skin ? _skin->sprites.Find(*_slots[i].sprite) : nullptr;
        const Picture* picture = _figure->pictures.Find(inSkin ? *inSkin : *_slots[i].sprite);
        if (!picture || !*picture) continue;
        const auto& slot = _figure->slots[i];
        // Read from the right: from the picture to its bone, to the figure, to the world.
        list.AddPicture(toWorld * _bones[size_t(slot.bone)] * slot.place.ToOuter(), *picture, color * _slots[i].color);
    }
}
