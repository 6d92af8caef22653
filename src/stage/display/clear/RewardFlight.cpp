#include "stage/display/clear/RewardFlight.h"

#include "core/geometry/FlyingPath.h"
#include "engine/Time.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/interface/Image.h"
#include "engine/motion/Tween.h"
#include "engine/objects/GameObject.h"

Routine RewardFlight::Co_Fly(Ref<Image> reward, Vector2 target, Ref<GameObject> trail, Ref<GameObject> arrival) {
    constexpr float BEZIER_TIME = 0.75f, SWELL = 1.2f;
    constexpr double SWELL_TIME = 0.2;

    trail->SetActive(true);
    const Vector3 start = reward->transform->Position();
    const Vector2 bend(target.x, start.y);
    for (float part = 0; part < 1; part += float(Time::delta) / BEZIER_TIME) {
        reward->transform->SetPosition({FlyingPath::Bezier2(start, bend, target, part), start.z});
        co_await NextFrame();
    }
    reward->transform->SetPosition({target, start.z});
    trail->GetComponent<ParticleSystem>()->Stop();
    arrival->SetActive(true);

    const Vector3 scale = reward->transform->LocalScale();
    Tween::Scale(*reward->transform, scale * SWELL, SWELL_TIME).OnComplete([reward, scale] {
        Tween::Scale(*reward->transform, scale, SWELL_TIME);
        Tween::Fade(*reward, 0, SWELL_TIME);
    });
}
