#include "stage/display/InGameCamera.h"

#include "engine/drawing/Camera.h"
#include "engine/objects/ComponentClasses.h"
#include "stage/InGameInitiator.h"

COMPONENT(InGameCamera);

void InGameCamera::Awake() {
    GetComponent<Camera>()->size = InGameInitiator::CameraSize() + InGameInitiator::CAMERA_ZOOM_IN_SIZE;
}
