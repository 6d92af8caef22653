/*
 * Exercises the helpers that find nodes, put textures on meshes, read colours and fit cameras to
 * the window. The cases share no objects; each builds what it needs in a Headless test. Most
 * helpers answer bad input with an empty result or the value they were given, and the tests also
 * check whether a warning is logged.
 */
#include "Headless.h"
#include "assets/UrlImage.h"
#include "core/ExtensionMethod.h"
#include "core/objects/QORExtension.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/MeshRenderer.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/templates/Template.h"

namespace {

class Nodes : public Headless {};

TEST_F(Nodes, AreFoundByNameAndPath) {
    const auto root = Template::FromText("Test", R"(
Root:
  btn_ok:
    Image
    Deep:
      Last:
  Last:
  btn_ok:
  btn_btn_x:
)")
                          ->Instantiate();
    Transform& node = *root->transform;
    // The search begins with the node itself.
    EXPECT_EQ(ExtensionMethod::GetChildWith(node, "Root"), &node);
    // The search goes deep before it goes on to the next child, so the Last inside the first
    // btn_ok wins over the one directly below Root.
    EXPECT_EQ(ExtensionMethod::GetChildWith(node, "Last"), node.Find("btn_ok/Deep/Last"));
    EXPECT_EQ(ExtensionMethod::GetChildWith(node, "last"), nullptr);
    // With true the prefix is removed as often as it occurs, so btn_btn_x becomes x. The second
    // btn_ok is not listed again in either form.
    EXPECT_EQ(ExtensionMethod::GetChildNames(node, "btn_", true), (std::vector<std::string>{"ok", "x"}));
    EXPECT_EQ(ExtensionMethod::GetChildNames(node, "btn_"), (std::vector<std::string>{"btn_ok", "btn_btn_x"}));

    EXPECT_TRUE(QORExtension::Get<Image>(node, "btn_ok"));
    EXPECT_EQ(QORExtension::Get<GameObject>(*root), root);
    EXPECT_FALSE(QORExtension::Get<Image>(node, "btn_no"));  // without a word
    Log::Recorder log;
    // The node exists but has no Label, which is worth a warning, unlike a node that is absent.
    EXPECT_FALSE(QORExtension::Get<Label>(node, "btn_ok"));
    EXPECT_EQ(log.Count(ELog::WARNING), 1);
}

TEST_F(Nodes, ATextureIsShownOnARectangle) {
    const auto object = GameObject::Create("Picture");
    const auto texture = Texture::Create(8, 8);
    // There is no MeshRenderer yet, so this call does nothing but warn.
    ExtensionMethod::SetTextureWithNewMesh(*object->transform, texture, 2, 4);
    ExpectLog(ELog::WARNING, "[ Warning ] ");
    const auto mesh = object->AddComponent<MeshRenderer>();
    ExtensionMethod::SetTextureWithNewMesh(*object->transform, texture, 2, 4);
    EXPECT_EQ(mesh->texture, texture);
    // Corner 0 is the upper left one. A mesh of 2 by 4 around its centre reaches from -1 to 1 and
    // from -2 to 2.
    EXPECT_EQ(mesh->corners[0].position, Vector3(-1, 2, 0));
    ExtensionMethod::CreateMesh(*mesh, 2, 4, ExtensionMethod::MESH_PIVOT::BOTTOM);
    // With the pivot at the bottom the same mesh reaches from 0 up to 4.
    EXPECT_EQ(mesh->corners[0].position, Vector3(-1, 4, 0));
    EXPECT_EQ(mesh->corners[3].position, Vector3(1, 0, 0));
    ExtensionMethod::CreateMesh(*mesh, 2, 4, ExtensionMethod::MESH_PIVOT::Top, 3);
    // The last argument scales both sides: half of 2 * 3 to the right and 4 * 3 down from the top.
    EXPECT_EQ(mesh->corners[3].position, Vector3(3, -12, 0));
}

TEST_F(Nodes, AColourIsReadOrStays) {
    constexpr Color BROWN{0.5f, 0.25f, 0, 1};
    // The last pair of digits is the alpha, here 0.
    EXPECT_EQ(ExtensionMethod::SetColor(BROWN, "#FF00FF00"), (Color{1, 0, 1, 0}));
    for (const char* text : {"", "#", "#12", "FF00FF", "#GG00FF"})
        EXPECT_EQ(ExtensionMethod::SetColor(BROWN, text), BROWN) << text;
}

TEST_F(Nodes, UprightScreensFitANarrowWindow) {
    const struct {
        int width, height;
        float size;
    } windows[] = {{1536, 2048, 10}, {1080, 2160, 640}, {1080, 1920, 568.889f}};
    for (const auto& window : windows) {
        OpenWindow(window.width, window.height);
        const auto camera = GameObject::Create("Camera")->AddComponent<Camera>();
        camera->size = 10;
        QORExtension::SetResolution(*camera);
        EXPECT_NEAR(camera->size, window.size, 0.01) << window.width;
    }
}

TEST_F(Nodes, AnImageWithoutItsPictureFromTheNetworkStaysAsItIs) {
    const auto image = GameObject::Create("Photo")->AddComponent<Image>();
    const auto before = image->sprite = Sprite::Create(Texture::Create(4, 4), {0, 0, 4, 4});
    ExtensionMethod::SetUrlImage(image, "https://example.com/nobody.png");
    // Frames pass before the check, so a sprite changed only after the call had returned would be
    // noticed too.
    Frames(2);
    EXPECT_EQ(image->sprite, before);
}

}  // namespace
