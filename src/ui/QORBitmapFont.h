#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/QORBehaviour.h"
#include "core/objects/SimplePool.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Label.h"
#include "engine/values/EnumNames.h"
#include "engine/values/OrderedMap.h"

// A short text, as a rule a number, written with a picture for each character. The picture's name is a prefix and the
// character; one that has no picture leaves a gap.
class QORBitmapFont : public QORBehaviour {
public:
    enum class EBitmapFontType { SPRITE, IMAGE };  // in the world, or on a canvas

    QORBitmapFont();

    const std::string& text() const { return _text; }
    void SetText(std::string text);
    const std::string& prefix() const { return _prefix; }
    void SetPrefix(std::string prefix);
    void SetTextResources(const std::string& folder);  // the pictures, from the built-in content

    float letterSpacing() const { return _letterSpacing; }
    void SetLetterSpacing(float space);  // before each character
    float spaceBarSpace() const { return _spaceBarSpace; }
    void SetSpaceBarSpace(float space);  // in place of a picture
    Label::EAlign alignment() const { return _alignment; }
    void SetAlignment(Label::EAlign alignment);  // about the object's own place
    Color tintColor() const { return _tintColor; }
    void SetTintColor(Color color);

    float GetTextWidth() const { return _textWidth; }  // an empty text keeps the last one's width
    float leftPosX() const;                            // of the outer pictures' edges, in the world
    float rightPosX() const;

    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    struct Glyph {
        Ref<GameObject> object;
        float width;
    };

    void AddSprite(const Ref<Sprite>& sprite);
    void ProcessText();
    void ProcessAlignment();
    Ref<GameObject> ShowGlyph(const std::string& name, const Ref<Sprite>& sprite);

    EBitmapFontType _bitmapFontType = EBitmapFontType::IMAGE;
    std::vector<Ref<Sprite>> _spriteList;  // in place of a folder
    std::string _textSpritePath, _prefix, _text;
    std::string _sortingLayerName = "Default";
    int _sortingOrder = 0;
    float _spaceBarSpace = 10, _letterSpacing = 1;
    Label::EAlign _alignment = Label::EAlign::END;
    Color _tintColor;
    Ref<Material> _material;

    OrderedMap<std::string, Ref<Sprite>> _bitmapTextDic;
    SimplePool<GameObject> _characterPool;
    std::vector<Glyph> _characterList;
    float _textWidth = 0, _leftPosX = 0, _rightPosX = 0;
};

constexpr EnumNames NamesOf(QORBitmapFont::EBitmapFontType) { return MembersOf<QORBitmapFont::EBitmapFontType>(); }
