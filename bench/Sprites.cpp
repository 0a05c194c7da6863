/*
 * Draws the same swarm of sprites in three ways: through the engine's node tree, through SDL's
 * renderer, and as a bare loop that fills a vertex buffer. All three take their positions and
 * angles from one formula, so the work is comparable. The engine is then set against the other
 * two. In every round the GPU is first brought to rest with glFinish, so earlier drawing does not
 * leak into the time, and each way runs once before its rounds start.
 */
#include "bench/support/Ratios.h"

#include "engine/core/Clock.h"
#include "engine/node/Director.h"
#include "engine/node/Sprite.h"
#include "tests/support/GlContext.h"

#include <GLES2/gl2.h>
#include <SDL.h>

#include <cmath>
#include <numbers>

using namespace engine;

// 5,000 moving and turning sprites of one sheet, from the first update of a frame to its last GL call.

namespace {

constexpr int SPRITES = 5000, FRAMES = 60;
// Pixels. The sprites are tiny, since filling them is not the program's work on a phone.
constexpr int SHEET = 256, PART = 2;
constexpr float WIDTH = 320, HEIGHT = 480;

// Where sprite `index` stands in a frame, and how far it has turned.
struct Pose {
    // In each frame a sprite moves by 1 in both directions, turns by 3 degrees and wraps at the
    // edge. Index 10 in frame 3 stands at x = 373 % 320 = 53, y = 913 % 480 = 433 and is turned by
    // 19 degrees.
    float x, y, degrees;

    Pose(int index, int frame)
        : x(static_cast<float>((index * 37 + frame) % 320)),
          y(static_cast<float>((index * 91 + frame) % 480)),
          degrees(static_cast<float>((index + frame * 3) % 360))
    {}
};

// The sheet has 128 columns of 2 pixels. Index 300 is in column 44 and row 2, so its part begins
// at (88, 4). With 5,000 sprites only 40 rows are used, and no two sprites share a part.
Rect partOf(int index)
{
    constexpr int COLUMNS = SHEET / PART;
    return Rect(index % COLUMNS * PART, index / COLUMNS % COLUMNS * PART, PART, PART);
}

Image* sheet()
{
    Image* image = Image::create(SHEET, SHEET);
    // Every byte is 255, so the whole sheet is opaque white.
    std::fill_n(image->pixels(), image->byteCount(), uint8_t{255});
    return image;
}

// Moves and turns its children in every frame.
class Swarm : public Node {
public:
    Swarm() { scheduleUpdate(); }

    void update(float) override
    {
        ++m_frame;
        for (int i = 0; i < childCount(); ++i) {
            // The child's position in the list serves as its index, so the order in which the
            // sprites were added decides their poses.
            const Pose pose(i, m_frame);
            Node* sprite = children()[i];
            sprite->setPosition({pose.x, pose.y});
            sprite->setRotation(pose.degrees);
        }
    }

private:
    int m_frame = 0;
};

void sprites(benchmark::State& state)
{
    // Declared first and so destroyed last, after the texture that needs it.
    GlContext gl;
    SteppedClock clock;
    setClock(&clock);
    Director& director = Director::shared();
    const Ref<Texture> texture = Texture::create(sheet());
    Node* swarm = create<Swarm>();
    // partOf counts pixels and the sprite takes points, two pixels to a point: the part of index
    // 300 becomes (44, 2) with a side of 1.
    for (int i = 0; i < SPRITES; ++i)
        swarm->addChild(Sprite::create(texture, Rect(partOf(i).origin * 0.5f, partOf(i).size * 0.5f)));
    director.run(swarm);
    const auto frame = [&] {
        clock.step(1.0 / 60);
        director.frame();
    };
    frame();
    for (auto _ : state) {
        glFinish();
        const TimedRound round(state);
        frame();
    }
    // The director lets go of the scene while the clock and the GL context are still there.
    director.end();
    setClock(nullptr);
}

void sdlRenderer(benchmark::State& state)
{
    // The hints are read when the video system starts and the renderer is created, so they must be
    // set before both.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    // Twice 320 by 480, as the poses are in points and SDL draws in pixels.
    SDL_Window* window = SDL_CreateWindow("", 0, 0, 640, 960, SDL_WINDOW_OPENGL);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, 0);
    SDL_Texture* texture =
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC, SHEET, SHEET);
    // The last argument is the length of a row in bytes: 256 pixels of 4 bytes are 1,024.
    SDL_UpdateTexture(texture, nullptr, sheet()->pixels(), SHEET * 4);
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    int frame = 0;
    const auto draw = [&] {
        ++frame;
        SDL_RenderClear(renderer);
        for (int i = 0; i < SPRITES; ++i) {
            const Pose pose(i, frame);
            const Rect part = partOf(i);
            const SDL_Rect from{static_cast<int>(part.minX()), static_cast<int>(part.minY()), PART, PART};
            // Positions are doubled to pixels, but PART is in pixels already and stays as it is.
            const SDL_FRect to{pose.x * 2, pose.y * 2, PART, PART};
            SDL_RenderCopyExF(renderer, texture, &from, &to, pose.degrees, nullptr, SDL_FLIP_NONE);
        }
        // With batching on, SDL only queues the copies. The flush hands them to GL within the
        // round; without it the drawing would be missing from the time.
        SDL_RenderFlush(renderer);
    };
    draw();
    for (auto _ : state) {
        glFinish();
        const TimedRound round(state);
        draw();
    }
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// The same corners, turned straight into one vertex buffer that GL draws.
void bareLoop(benchmark::State& state)
{
    GlContext gl;
    const Ref<Texture> texture = Texture::create(sheet());
    std::vector<Quad> quads(SPRITES);
    // The renderer leaves its program, texture and buffers bound.
    Renderer& renderer = Renderer::shared();
    // One frame through the renderer sets up the GL state that the loop below relies on, so
    // nothing else may draw between it and the rounds.
    renderer.beginFrame(Matrix4::orthographic(0, WIDTH, 0, HEIGHT, -1, 1));
    renderer.draw(quads, texture, BLEND_PREMULTIPLIED);
    renderer.endFrame();

    int frame = 0;
    for (auto _ : state) {
        glFinish();
        const TimedRound round(state);
        ++frame;
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
        for (int i = 0; i < SPRITES; ++i) {
            const Pose pose(i, frame);
            const float angle = pose.degrees * std::numbers::pi_v<float> / 180;
            // Half a side is PART / 4 = 0.5 points. At 0 degrees c = 0.5 and s = 0, which gives an
            // upright square; at 90 degrees c = 0 and s = 0.5, and the bottom left corner moves to
            // the top left, a clockwise turn.
            const float c = std::cos(angle) * PART / 4, s = std::sin(angle) * PART / 4;
            Quad& quad = quads[i];
            // Only the positions are written; the other fields of the quads stay as they were
            // uploaded in the frame above.
            quad.bottomLeft.x = pose.x - c - s, quad.bottomLeft.y = pose.y + s - c;
            quad.bottomRight.x = pose.x + c - s, quad.bottomRight.y = pose.y - s - c;
            quad.topLeft.x = pose.x - c + s, quad.topLeft.y = pose.y + s + c;
            quad.topRight.x = pose.x + c + s, quad.topRight.y = pose.y - s + c;
        }
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(SPRITES * sizeof(Quad)), quads.data(), GL_STREAM_DRAW);
        // Two triangles per quad take 6 indices, read from the start of the bound index buffer.
        // The 20,000 corners fit in 16-bit indices, which end at 65,535; a larger SPRITES must
        // keep to that.
        glDrawElements(GL_TRIANGLES, SPRITES * 6, GL_UNSIGNED_SHORT, nullptr);
    }
}

BENCHMARK(sprites)->Iterations(FRAMES)->UseManualTime();
BENCHMARK(sdlRenderer)->Iterations(FRAMES)->UseManualTime();
BENCHMARK(bareLoop)->Iterations(FRAMES)->UseManualTime();

}

int main(int argc, char** argv)
{
    const Ratios ratios(argc, argv);
    ratios.tell("sprites", "sdlRenderer", 0.5);
    ratios.tell("sprites", "bareLoop", 4);
}
