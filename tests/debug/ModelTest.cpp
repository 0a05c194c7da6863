/*
 * Checks the 3D parts, from text to pixels: the parser for .x model files, the shader program, the
 * dungeon corridor and the splash screen. Parser tests work on strings alone, while the drawing
 * tests need a GL context and skip themselves where the machine has none. Those use the shipped
 * content, put a node on a Stage, run frames and then look at single colours or compare whole
 * pictures.
 */
#include "ccb/obj/debug/Dungeon.h"
#include "ccb/scene/boot/SplashScene.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/node/Director.h"
#include "tests/support/Content.h"
#include "tests/support/GlContext.h"
#include "tests/support/Stage.h"
#include "tests/support/Surface.h"
#include "tests/support/TemporaryRoots.h"

#include <gtest/gtest.h>
#include <numbers>

using namespace engine;

namespace {

// The signature proper is 16 characters, so cutting the header to 15 loses its last digit and must
// fail.
const std::string HEADER = "xof 0303txt 0032\n";
const std::string COORDS = "MeshTextureCoords { 1; 0; 0; }";

// The mesh text brings its own name and braces, so that cases can vary these too.
std::string frameWith(const std::string& mesh)
{
    return HEADER + "Frame f { Mesh " + mesh + " }";
}

std::string materialWith(const std::string& keyword)
{
    return HEADER + "Material m { 1;1;1;1;; 8; 0;0;0;; 0;0;0;; " + keyword + " { \"a.png\"; } }";
}

void useShippedContent(const TemporaryRoots& roots)
{
    // The temporary private directory comes second, so content is read from the shipped folder and
    // anything private stays in the test's own place.
    files::setRoots({inContent("Published-Android/"), roots.privateDirectory});
    files::setResolutionFolders({"resources-auto"});
}

}

TEST(ModelFile, IsTakenWholeOrNotAtAll)
{
    // A mesh lists its vertex count and positions, then its face count and, for each face, a
    // corner count and vertex indexes. "1; 0;0;0;; 1; 1; 0;;" is thus one vertex and one face with
    // the single corner 0, while index 1 or -1 points outside. Huge counts must fail for want of
    // data; 4294967296 is 2 to the 32nd and would turn into 0 if squeezed into 32 bits.
    const std::pair<std::string, bool> cases[] = {
        {HEADER, true},
        {HEADER.substr(0, 15), false},
        {"xof 0302txt 0032", false},
        {HEADER + "template Header { }", false},
        {HEADER + "Frame f {", false},
        {HEADER + "Frame f { Frame g { } }", false},
        {HEADER + "Frame f { FrameTransformMatrix { 1,0,0,0,0,1,0,0,0,0,1,0,0,0,0,1;; } }", true},
        {materialWith("TextureFileName"), true},
        {materialWith("TextureFilename"), false},
        {frameWith("m { 1; 0;0;0;; 1; 1; 0;; " + COORDS + "}"), true},
        {frameWith("m { 0x1; 0;0;0;; 01; 1; 0;; " + COORDS + "}"), true},
        {frameWith("m{ 0; 0; }"), false},
        {frameWith("{ 0; 0; }"), false},
        {frameWith("m { 1; 0;0;1f;; 0; }"), false},
        {frameWith("m { -1; 0; }"), false},
        {frameWith("m { 2000000000; 0; }"), false},
        {frameWith("m { 4294967296; 0; }"), false},
        {frameWith("m { 1; 0;0;0;; 1; 1; 0;; }"), false}, // no place in the texture
        {frameWith("m { 1; 0;0;0;; 1; 1; 1;; " + COORDS + "}"), false},
        {frameWith("m { 1; 0;0;0;; 1; 1; -1;; " + COORDS + "}"), false},
        {frameWith("m { 0; 0; MeshNormals { 0; 1; 1; 0; } }"), false},
        {frameWith("m { 0; 0; MeshMaterialList { 2; 1; 0;; { a b } } }"), true},
        {frameWith("m { 0; 0; MeshMaterialList { 2000000000; 0; { } } }"), false},
    };
    for (const auto& [file, isSound] : cases) {
        Model model;
        EXPECT_EQ(isSound, qnParse3DModelAsXFILE(file, &model)) << file;
        // A rejected file must leave nothing half read in the model.
        EXPECT_TRUE(isSound || (model.frames.empty() && model.materials.empty())) << file;
    }
}

TEST(ModelFile, HasItsOwnWaysWithBracesSlashesAndComments)
{
    // An opening brace belongs to the name unless a space precedes it, whereas the closing brace
    // added below ends the name. A comment inside a name is skipped with its line end, so "a" and
    // "b" join to "ab". A single slash stays within "a/b" but is lost before a space in "a/".
    // Names are cut at 64 characters.
    const std::pair<std::string, std::string> names[] = {{"f{", "f{"}, {"a# note\nb {", "ab"}, {"a// note\nb {", "ab"},
        {"a/b {", "a/b"}, {"a/ {", "a"}, {"/ b {", "/b"}, {"f", "f"},
        {std::string(70, 'n') + " {", std::string(64, 'n')}};
    for (const auto& [text, name] : names) {
        Model model;
        ASSERT_TRUE(qnParse3DModelAsXFILE(HEADER + "Frame " + text + "}", &model)) << text;
        EXPECT_EQ(name, model.frames.at(0).name);
    }
}

TEST(ShaderProgram, ProjectsByItsAngleAndUploadsOnlyChanges)
{
    const Stage stage;
    CustomShaderProgram* const program = create<CustomShaderProgram>();
    // Element 0 is 1 / tan(pi / 8) = 2.4142, so the angle is used without halving. With near 0.1
    // and far 10000, element 10 is -10000.1 / 9999.9 and element 14 is -2 * 10000 * 0.1 / 9999.9.
    program->setProjection(std::numbers::pi_v<float> / 8, 1, 0.1f, 10000);
    for (const auto& [element, value] : {std::pair{0, 2.4142}, {5, 3.4058}, {10, -1.00002}, {14, -0.2}, {15, 0}})
        EXPECT_NEAR(value, program->projection().m[element], 1e-3) << element;
    program->setProjection(0.3f, 0, 0.1f, 10000);
    EXPECT_NEAR(0.4567, program->projection().m[5], 1e-3);

    EXPECT_TRUE(program->updateUniformLocation(3, "abcd", 4));
    EXPECT_FALSE(program->updateUniformLocation(3, "abcd", 4));
    // The length is part of the comparison: "abc" after "abcd" is a change although its bytes
    // agree. Location -1 is never uploaded.
    EXPECT_TRUE(program->updateUniformLocation(3, "abc", 3));
    EXPECT_FALSE(program->updateUniformLocation(-1, "abc", 3));
    // Forgets the remembered values, so an equal value has to be uploaded again.
    program->reset();
    EXPECT_TRUE(program->updateUniformLocation(3, "abc", 3));
}

TEST(ShaderProgram, ThatDoesNotCompileIsLoggedAndUnusable)
{
    const GlContext gl;
    if (!gl)
        GTEST_SKIP() << "no GL context on this machine";
    const auto program = Ref<CustomShaderProgram>::adopt(new CustomShaderProgram);
    clearLog();
    program->initWithVertexShaderByteArray("no shader", FRAG_SHADER_SRC);
    EXPECT_NE("", program->vertexShaderLog());
    program->link();
    EXPECT_FALSE(program->isUsable());
    EXPECT_LT(0, loggedErrors());
    // The errors provoked here must not be counted against a later test.
    clearLog();
}

TEST(Dungeon, WrapsItsTextureAndItsRows)
{
    const Stage stage;
    Dungeon* const dungeon = Dungeon::create({}, {}, 17, {}, {});
    dungeon->setView(0, 0, 640, 0);
    dungeon->advance(1600);
    EXPECT_FLOAT_EQ(1, dungeon->textureOffset());
    // The offset wraps only beyond 1 and keeps the rest: 1601 / 1600 leaves 0.000625.
    dungeon->advance(1);
    EXPECT_FLOAT_EQ(0.000625f, dungeon->textureOffset());
    dungeon->advance(49);
    EXPECT_FLOAT_EQ(0.5f, dungeon->phase());
    // From 0.5, another 100 units would carry the phase past 1. It restarts at 0 and drops the
    // excess, unlike the texture offset.
    dungeon->advance(100);
    EXPECT_EQ(0, dungeon->phase());
}

TEST(Dungeon, DrawsTheCorridorAndTheSameAgainInANewContext)
{
    GlContext gl;
    if (!gl)
        GTEST_SKIP() << "no GL context on this machine";
    const TemporaryRoots roots;
    useShippedContent(roots);
    Stage stage;
    const Dungeon::Files pillar{"models/pillar.x", "images/debug/pillar.png"};
    Dungeon* const dungeon = Dungeon::create(
        {"models/floor.x", "images/debug/floor.png"}, {"models/gate.x", "images/debug/gate.png"}, 12, pillar, pillar);
    dungeon->setView(0, 0, 640, 454);
    stage.add(dungeon);
    Director::shared().setWatched(true);
    stage.frames();
    const Colour floor = colourAt({150, 40}), light = colourAt({160, 130});
    EXPECT_GT(floor.r, floor.b + 20);
    EXPECT_GT(light.r, 240);
    const Ref<Image> before = Director::shared().picture();

    gl.lose();
    gl.renew();
    // GL objects are gone with the old context, so the dungeon has to create its own anew, and
    // only after renew has made a context to hold them.
    dungeon->reinit();
    EXPECT_EQ(0, difference(*before, *Director::shared().picture()));
    dungeon->shake(0.3f, 0);
    EXPECT_LT(50, difference(*before, *Director::shared().picture()));
    // The picture must match exactly again, so shaking may not leave any drift in the camera.
    dungeon->returnCameraPosition();
    EXPECT_EQ(0, difference(*before, *Director::shared().picture()));
}

TEST(Splash, ShowsItsEmblemOnWhite)
{
    const GlContext gl;
    if (!gl)
        GTEST_SKIP() << "no GL context on this machine";
    const TemporaryRoots roots;
    useShippedContent(roots);
    Stage stage;
    stage.add(create<SplashScene>());
    Director::shared().setWatched(true);
    stage.frames();
    // The corner must be pure white, 3 * 255 = 765, and the drop clearly redder than blue.
    const Colour corner = colourAt({5, 5}), topmostDrop = colourAt({160, 276});
    EXPECT_EQ(3 * 255, corner.r + corner.g + corner.b);
    EXPECT_GT(topmostDrop.r, topmostDrop.b + 50);
}
