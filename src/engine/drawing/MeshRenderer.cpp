#include "engine/drawing/MeshRenderer.h"

#include "engine/objects/ComponentClasses.h"

namespace {

[[maybe_unused]] const bool knowsMeshRenderer = ComponentClasses::Add<MeshRenderer>("MeshRenderer");

}

void MeshRenderer::Draw(DrawList& list) {
    if (texture) _shown = texture->GetImage();
    else if (!texture.WasDestroyed()) _shown = nullptr;
    list.AddTriangles(transform->ToWorld(), corners, triangles, _shown, color);
}
