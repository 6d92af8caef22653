#include "ui/QORBitmapFont.h"

#include <utility>

#include "engine/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/Resources.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

COMPONENT(QORBitmapFont);

QORBitmapFont::QORBitmapFont()
    : _characterPool(
          nullptr, [this](auto) { return GameObject::Create("Glyph", transform); },
          [](auto glyph) { glyph->SetActive(false); }, [](auto glyph) { glyph->SetActive(true); }) {}

void QORBitmapFont::Awake() {
    for (const auto& child : transform->Children()) _characterPool.Push(child->gameObject);
    for (const auto& sprite : _spriteList) AddSprite(sprite);
    if (_spriteList.empty() && !_textSpritePath.empty()) SetTextResources(_textSpritePath);
    else ProcessText();
}

void QORBitmapFont::AddSprite(const Ref<Sprite>& sprite) {
    if (!sprite) return;
    if (_bitmapTextDic.Has(sprite->name)) Log::Info(sprite->name + " - same key error.");
    else _bitmapTextDic[sprite->name] = sprite;
}

void QORBitmapFont::SetTextResources(const std::string& folder) {
    _textSpritePath = folder;
    _bitmapTextDic.Clear();
    for (const auto& sprite : Resources::LoadAll<Sprite>(folder)) AddSprite(sprite);
    ProcessText();
}

void QORBitmapFont::SetText(std::string text) {
    if (text != std::exchange(_text, text)) ProcessText();
}

void QORBitmapFont::SetPrefix(std::string prefix) {
    if (prefix != std::exchange(_prefix, prefix)) ProcessText();
}

void QORBitmapFont::SetLetterSpacing(float space) {
    _letterSpacing = space;
    ProcessText();
}

void QORBitmapFont::SetSpaceBarSpace(float space) {
    _spaceBarSpace = space;
    ProcessText();
}

void QORBitmapFont::SetAlignment(Label::EAlign alignment) {
    _alignment = alignment;
    ProcessText();
}

void QORBitmapFont::SetTintColor(Color color) {
    _tintColor = color;
    ProcessText();
}

void QORBitmapFont::ProcessText() {
    for (const Glyph& glyph : std::exchange(_characterList, {})) _characterPool.Push(glyph.object);
    if (_text.empty()) return;
    _textWidth = 0;
    for (const char32_t character : Text::ToCharacters(_text)) {
        _textWidth += _letterSpacing;
        const std::string name = _prefix + Text::FromCharacters({&character, 1});
        const Ref<Sprite> sprite = _bitmapTextDic.Get(name);
        const float width = sprite ? sprite->Size().x : _spaceBarSpace;
        if (sprite) {
            const auto glyph = ShowGlyph(name, sprite);
            glyph->transform->SetLocalPosition({_textWidth + width / 2, 0});
            _characterList.push_back({glyph, width});
        }
        _textWidth += width;
    }
    ProcessAlignment();
}

Ref<GameObject> QORBitmapFont::ShowGlyph(const std::string& name, const Ref<Sprite>& sprite) {
    const auto glyph = _characterPool.Pop();
    glyph->name = name;
    const auto paint = [&](auto& shown) {
        shown.sprite = sprite;
        shown.color = _tintColor;
        if (_material) shown.material = _material;
    };
    if (_bitmapFontType == EBitmapFontType::IMAGE) {
        const auto image = glyph->GetOrAddComponent<Image>();
        paint(*image);
        image->GetRect().SetSize(sprite->Size());
    } else {
        const auto renderer = glyph->GetOrAddComponent<SpriteRenderer>();
        paint(*renderer);
        renderer->SetSortingLayer(_sortingLayerName);
        renderer->sortingOrder = _sortingOrder;
    }
    return glyph;
}

void QORBitmapFont::ProcessAlignment() {
    const float parts[] = {0, 0.5f, 1};
    const float offset = -_textWidth * parts[int(_alignment)];
    for (const Glyph& glyph : _characterList) {
        const Vector3 place = glyph.object->transform->LocalPosition();
        glyph.object->transform->SetLocalPosition({place.x + offset, 0});
    }
    _leftPosX = _rightPosX = 0;
    if (_characterList.empty()) return;
    const Glyph &first = _characterList.front(), &last = _characterList.back();
    _leftPosX = first.object->transform->LocalPosition().x - first.width / 2;
    _rightPosX = last.object->transform->LocalPosition().x + last.width / 2;
}

float QORBitmapFont::leftPosX() const { return transform->WorldPoint({_leftPosX, 0}).x; }
float QORBitmapFont::rightPosX() const { return transform->WorldPoint({_rightPosX, 0}).x; }

void QORBitmapFont::Describe(Fields& field) {
    FIELDS(field, _bitmapFontType, _spriteList, _textSpritePath, _prefix, _text, _sortingLayerName, _sortingOrder,
           _spaceBarSpace, _letterSpacing, _alignment, _tintColor, _material);
}
