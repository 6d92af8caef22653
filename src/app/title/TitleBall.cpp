#include "app/title/TitleBall.h"

#include "engine/Time.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/Transform.h"

COMPONENT(TitleBall);

void TitleBall::Update() { transform->SetLocalRotation(transform->LocalRotation() + SPEED * float(Time::delta)); }
