#include "engine/motion/SkeletonData.h"
#include "Headless.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/GameObject.h"

namespace {

using Figures = Headless;

TEST_F(Figures, OneThatIsLikeAnotherChangesOnlyWhatItNames) {
    const auto data = SkeletonData::FromText("tall", R"(
like characters/pibbo
bone head 0,100
    bone feather 0,10
animation idle1 9 like idle1
)");
    const auto figure = GameObject::Create("figure")->AddComponent<Skeleton>();
    figure->SetData(data.get());
    EXPECT_EQ(figure->BonePosition("feather"), Vector3(0, 124, 0));  // the head is still on the body
    EXPECT_EQ(data->LengthOf("idle1"), 9);
    EXPECT_EQ(data->LengthOf("walk1"), 0.5);

    SkeletonData::FromText("orphan", "like characters/nobody");
    ExpectLog(ELog::ERROR, "which is missing");
    AllowMissing("characters/nobody");
}

}  // namespace
