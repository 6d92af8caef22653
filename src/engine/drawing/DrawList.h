#pragma once

#include <algorithm>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/Math.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Picture.h"

// What is drawn, from back to front. A renderer or a control adds its look in Draw, in its own space:
//
//   void Star::Draw(DrawList& list) {
//       _picture.Follow(sprite);
//       if (_picture) list.AddPicture(transform->ToWorld(), _picture, color);
//   }
//
// Whoever calls Draw has set the material, the fading of the groups around it, and the clipping.
class DrawList {
public:
    struct Corner {
        Vector3 position;
        Vector2 texture;  // 0 to 1 from the texture's lower left corner
        Color color;
    };

    // In its own size, with its pivot at the origin; or filling a rectangle.
    void AddPicture(const Matrix& toWorld, const Picture& picture, Color color = {});
    void AddPicture(const Matrix& toWorld, const Rect& area, const Picture& picture, Color color = {});
    void AddSliced(const Matrix& toWorld, const Rect& area, const Picture& picture, Color color = {});
    void AddTiled(const Matrix& toWorld, const Rect& area, const Picture& picture, Color color = {});
    // A piece of the picture: an outline all of which is seen from its first point, 0 to 1 within the rectangle.
    void AddPiece(const Matrix& toWorld, const Rect& area, const Picture& picture, std::span<const Vector2> outline,
                  Color color = {});
    void AddRectangle(const Matrix& toWorld, const Rect& area, Color color);
    // Three indices a triangle, painted in their order. No image gives plain colours.
    void AddTriangles(const Matrix& toWorld, std::span<const Corner> corners, std::span<const int> triangles,
                      const std::shared_ptr<Texture::Image>& image, Color color = {});
    // The same with a part of a texture, which the corners count as 0 to 1.
    void AddMesh(const Matrix& toWorld, std::span<const Corner> corners, std::span<const int> triangles,
                 const Picture& picture, Color color = {});

    // For a look whose parts differ, like a skeleton with glowing pieces; counts until the end of its Draw.
    void SetMaterial(const Material* material);

    // The rest is for the window.

    // How a space lies in the picture: pixels to the right and down, and the distance from a perspective camera.
    struct View {
        Matrix toPixels;
        bool perspective = false;  // x and y are divided by the distance, around the middle
        Vector2 middle;
        int width = 0, height = 0;  // the render target's size in pixels

        Vector2 At(Vector3 point) const;
    };
    struct PixelRect {
        int left = 0, top = 0, right = 0, bottom = 0;
        bool IsEmpty() const { return left >= right || top >= bottom; }
        PixelRect Within(const PixelRect& outer) const;  // what they have in common
        friend bool operator==(const PixelRect&, const PixelRect&) = default;
    };
    struct Point {  // a vertex, laid out as the drawing device reads it
        float x, y;
        uint32_t color;  // a byte each for red, green, blue and alpha
        float u, v;
    };
    struct Batch {              // drawn in one go
        Texture::Image* image;  // null for plain colours
        int level;              // the texture's mipmap level
        Material::EBlend blend;
        bool isGray;
        int cutCanvas;  // the id of the canvas whose cut-outs go through this batch; 0 for none
        PixelRect clip;
        int firstPoint, pointCount, firstIndex, indexCount;
    };

    void Clear(const View& view);
    const View& GetView() const { return _view; }
    PixelRect WholePicture() const { return {0, 0, _view.width, _view.height}; }
    PixelRect ClipWithin(const PixelRect& outer, const Matrix& toWorld, const Rect& area) const;
    void Start(const Material* material, float alpha, const PixelRect& clip);  // before each Draw
    void StartCanvas();
    void EndCanvas();
    void StartVeil();  // the first one counts

    bool HasVeil() const { return _veil != NONE; }
    std::span<const Batch> BehindVeil() const { return Batches().first(std::min(_veil, _batches.size())); }
    std::span<const Batch> FromVeil() const { return Batches().subspan(BehindVeil().size()); }

    std::span<const Batch> Batches() const { return _batches; }
    std::span<const Point> Points() const { return _points; }
    std::span<const int> Indices() const { return _indices; }  // count from the batch's first point

private:
    View Within(const Matrix& toWorld) const;
    uint32_t Packed(Color color) const;
    Batch& BatchFor(Texture::Image* image, int level, size_t firstPoint);
    void AddQuad(const View& place, const Rect& area, const Rect& texture, Texture::Image* image, int level,
                 uint32_t color);

    View _view;
    float _alpha = 1;  // the alpha of the enclosing canvas groups
    bool _isGray = false;
    Color _tint;  // the material's colour times that alpha
    Material::EBlend _blend = Material::EBlend::NORMAL;
    PixelRect _clip;
    std::vector<Point> _points;
    std::vector<int> _indices;
    std::vector<Batch> _batches;
    static constexpr size_t NONE = SIZE_MAX;
    size_t _canvasStart = 0;  // the index of the current canvas's first batch
    size_t _veil = NONE;      // the same of the veil's
    int _cutCanvases = 0;
};
