/*
 * Builds the quad that carries the light over the map. SetRender adds the renderer and loads the
 * material where they are missing, then sizes the quad anew from the texture and the camera.
 */
#include "world/weather/LightRenderTexture.h"

#include <algorithm>

#include "engine/drawing/MeshRenderer.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Resources.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(LightRenderTexture);

void LightRenderTexture::SetRender(Ref<Texture> texture, int multiplier, float cameraSize) {
    Ref<MeshRenderer> quad = GetComponent<MeshRenderer>();
    if (!quad) quad = AddComponent<MeshRenderer>();
    if (!quad->material) quad->material = Resources::Load<Material>("materials/map_light_layer");
    quad->texture = texture;

    // The size of one texture pixel in the world. With camera size 5, a screen 1080 high and
    // multiplier 16 it is about 0.074, so 68 rows give a height of 5.04. Centred, the quad reaches
    // that far both up and down.
    const float scale = cameraSize / float(std::max(Screen::Height(), 1)) * float(multiplier);
    const float width = float(texture->Width()) * scale, height = float(texture->Height()) * scale;
    const bool isCentred = spriteOrientation == SpriteOrientation::MiddleCenter;
    const float left = isCentred ? -width : 0, top = isCentred ? height : 0;
    quad->corners = {{{left, -height}, {0, 0}, {}},
                     {{left, top}, {0, 1}, {}},
                     {{width, -height}, {1, 0}, {}},
                     {{width, top}, {1, 1}, {}}};
    quad->triangles = {0, 1, 3, 0, 3, 2};
}

void LightRenderTexture::Describe(Fields& field) { FIELDS(field, spriteOrientation); }
