#include "core/objects/QORExtension.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/RectTransform.h"

// How high a picture of this width is in the window; 0 when the window is wide enough.
static float HeightInNarrowWindow(float standardWidth, float standardHeight) {
    const float width = float(Screen::Width()), height = float(Screen::Height());
    return width / height < standardWidth / standardHeight ? standardWidth * height / width : 0;
}

void QORExtension::SetResolution(Camera& camera, float standardWidth, float standardHeight) {
    if (const float height = HeightInNarrowWindow(standardWidth, standardHeight)) camera.size = height / 2;
}

void QORExtension::SetResolution(RectTransform& area, float standardWidth, float standardHeight) {
    if (const float height = HeightInNarrowWindow(standardWidth, standardHeight))
        area.SetSize({standardWidth / 2, height});
}
