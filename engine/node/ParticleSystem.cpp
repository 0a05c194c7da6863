/*
 * Reads an effect's description, then emits, moves and draws its particles. Each frame update()
 * moves the living ones, drops the expired ones and emits new ones into the room that is left;
 * draw() turns the survivors into quads. A particle's position is relative to the place where the
 * system stood at its birth, so moving the node leaves earlier particles behind. Values that
 * change over a life are stored as a start and a step per second.
 */
#include "engine/node/ParticleSystem.h"

#include "engine/io/Archive.h"
#include "engine/io/Files.h"
#include "engine/io/PropertyList.h"
#include "engine/node/Action.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

static float radians(float degrees)
{
    return degrees * std::numbers::pi_v<float> / 180;
}

ParticleSystem* ParticleSystem::create(std::string_view file)
{
    // The folder keeps its slash: "effects/fire.plist" gives "effects/". Without a slash rfind()
    // returns npos, plus 1 is 0, and the folder is empty.
    return create(propertyList::read(file), std::string(file.substr(0, file.rfind('/') + 1)));
}

ParticleSystem* ParticleSystem::create(const Dictionary* description, const std::string& folder)
{
    if (!description)
        return nullptr;
    auto* system = engine::create<ParticleSystem>();
    system->read(*description, folder);
    return system;
}

// Each system has its own course, and the same run of the game shows the same ones.
static uint32_t nextSeed()
{
    static uint32_t seed = 0;
    // Multiplying by an odd number modulo 2^32 never maps two counts to the same seed. Seeds
    // follow the order in which systems are created.
    return ++seed * 2654435761u;
}

ParticleSystem::ParticleSystem() : m_random(nextSeed()) {}

// Looks beside the description first, then for the bare name, then in the picture packed into the
// description. Null if none of them works; draw() then shows nothing.
static Ref<Texture> readTexture(const Dictionary& description, const std::string& folder)
{
    const std::string name = description.text("textureFileName");
    for (const std::string& file : {folder + name, name}) {
        if (!name.empty() && files::exists(file))
            return TextureCache::shared().load(file);
    }
    const auto packed = base64Decode(description.text("textureImageData"));
    const auto file = packed ? inflate(*packed) : std::nullopt;
    const Image* image = file ? Image::decode(*file) : nullptr;
    return image ? Texture::create(image) : nullptr;
}

void ParticleSystem::read(const Dictionary& description, const std::string& folder)
{
    const auto number = [&](const std::string& key, float missing = 0) {
        return static_cast<float>(description.number(key, missing));
    };
    const auto range = [&](const std::string& name, const char* part = "") {
        // The part goes last in both keys: "sourceX" and "sourceVarianceX".
        return Range{number(name + part), number(name + "Variance" + part)};
    };

    m_texture = readTexture(description, folder);
    m_additive = description.boolean("additive");
    m_duration = number("duration", -1);
    m_most = description.integer("maxParticles");
    m_lifeRange = range("life");
    m_life = m_lifeRange.middle;
    // The default keeps the system just full: 100 particles with a life of 2 seconds make 50 per
    // second. It needs m_most and m_life, which are read above.
    m_rate = number("emissionRate", m_life > 0 ? static_cast<float>(m_most) / m_life : 0);

    m_sourceX = range("source", "X");
    m_sourceY = range("source", "Y");
    m_speed = range("speed");
    m_angle = range("angle");
    m_gravity = {number("gravityX"), number("gravityY")};
    m_radial = range("radialAcceleration");
    m_tangential = range("tangentialAcceleration");

    m_startSize = range("startSize");
    m_finishSize = range("finishSize");
    m_startSpin = range("startSpin");
    m_finishSpin = range("finishSpin");
    const char* const channels[] = {"Red", "Green", "Blue", "Alpha"};
    for (int i = 0; i < 4; ++i) {
        m_startColour[i] = range("startColour", channels[i]);
        m_finishColour[i] = range("finishColour", channels[i]);
    }
}

bool ParticleSystem::isEmitting() const
{
    // A negative duration never ends. The tolerance keeps a sum of frame times that falls short by
    // rounding from adding another frame.
    return m_duration < 0 || m_elapsed + TIME_TOLERANCE < m_duration;
}

bool ParticleSystem::isFinished() const
{
    return !isEmitting() && m_particles.empty();
}

void ParticleSystem::enter()
{
    Node::enter();
    scheduleUpdate();
}

void ParticleSystem::emit(Point origin)
{
    Particle particle;
    particle.origin = origin;
    // The floor keeps the divisions by life below finite.
    particle.life = std::max(pick(m_lifeRange), 0.01f);
    const float angle = radians(pick(m_angle));
    particle.position = {pick(m_sourceX), pick(m_sourceY)};
    particle.speed = Point{std::cos(angle), std::sin(angle)} * pick(m_speed);
    particle.radial = pick(m_radial);
    particle.tangential = pick(m_tangential);

    constexpr float AS_AT_THE_START = -1;
    particle.size = std::max(pick(m_startSize), 0.0f);
    // Only the middle value is compared; a match leaves the size without a step.
    if (m_finishSize.middle != AS_AT_THE_START)
        particle.sizeStep = (std::max(pick(m_finishSize), 0.0f) - particle.size) / particle.life;
    particle.spin = pick(m_startSpin);
    particle.spinStep = (pick(m_finishSpin) - particle.spin) / particle.life;
    for (int i = 0; i < 4; ++i) {
        particle.colour[i] = std::clamp(pick(m_startColour[i]), 0.0f, 1.0f);
        // Reaches the finish value just as the life ends: from 1 to 0 in 2 seconds is -0.5 per
        // second. With both ends clamped, the values between stay in range as well.
        particle.colourStep[i] = (std::clamp(pick(m_finishColour[i]), 0.0f, 1.0f) - particle.colour[i]) / particle.life;
    }
    m_particles.push_back(particle);
}

void ParticleSystem::Particle::move(float seconds, Point gravity)
{
    age += seconds;
    const float distance = position.length();
    // At the very centre there is no direction, so only gravity acts there.
    const Point outwards = distance > 0 ? position * (1 / distance) : Point();
    const Point sideways{-outwards.y, outwards.x};
    // The speed changes first and the position uses the new one; swapping the two would alter
    // every course.
    speed = speed + (outwards * radial + sideways * tangential + gravity) * seconds;
    position = position + speed * seconds;
    size += sizeStep * seconds;
    spin += spinStep * seconds;
    for (int i = 0; i < 4; ++i)
        colour[i] += colourStep[i] * seconds;
}

void ParticleSystem::update(float seconds)
{
    // The old ones move before new ones are emitted, so a new particle is first drawn with its
    // start values. Dropping the expired ones comes in between to make room.
    for (Particle& particle : m_particles)
        particle.move(seconds, m_gravity);
    std::erase_if(m_particles, [](const Particle& particle) { return particle.age >= particle.life; });

    if (isEmitting()) {
        // The last step counts only up to the duration: with 0.05 seconds left, a frame of 0.1
        // emits for 0.05.
        const double left = m_duration < 0 ? seconds : std::min<double>(seconds, m_duration - m_elapsed);
        m_elapsed += seconds;
        const double room = m_most - particleCount();
        // Fractions carry over: at 30 per second and steps of 0.05, 1.5 are due, one is emitted
        // and 0.5 stays, so the next step emits two. Capping at the room keeps a full system from
        // saving up a burst.
        m_due = std::min(m_due + m_rate * left, room);
        for (const Point origin = toWorld({}); m_due + TIME_TOLERANCE >= 1; --m_due)
            emit(origin);
    }
    if (m_removeWhenFinished && isFinished())
        removeFromParent();
}

Quad ParticleSystem::quad(const Particle& particle) const
{
    // Colours are multiplied by alpha here, as BLEND_PREMULTIPLIED expects. Red 1 at alpha 0.5,
    // with full opacity and a white tint, gives 127 for both red and alpha.
    const float alpha = particle.colour[3] * static_cast<float>(getDisplayedOpacity());
    const Colour tint = getDisplayedColor();
    const auto channel = [&](int i, uint8_t tint) {
        return static_cast<uint8_t>(
            std::clamp(particle.colour[i] * alpha * static_cast<float>(tint) / 255, 0.0f, 255.0f));
    };
    const ColourAlpha colour{channel(0, tint.r), channel(1, tint.g), channel(2, tint.b),
        static_cast<uint8_t>(std::clamp(alpha, 0.0f, 255.0f))};

    // Scale and rotation are those of the node now, but the translation is replaced by the
    // particle's own origin.
    Affine transform = drawTransform();
    transform.tx = particle.origin.x;
    transform.ty = particle.origin.y;
    const float angle = radians(particle.spin), half = particle.size / 2;
    // Half the quad's sides, turned clockwise by the spin. Size 10 without spin gives right (5, 0)
    // and up (0, 5).
    const Point right = Point{std::cos(angle), -std::sin(angle)} * half, up{-right.y, right.x};
    const auto corner = [&](Point fromCentre, float u, float v) {
        const Point place = transform.apply(particle.position + fromCentre);
        return Vertex{place.x, place.y, colour, u, v};
    };
    return {corner({-right.x - up.x, -right.y - up.y}, 0, 1), corner(right - up, 1, 1), corner(up - right, 0, 0),
        corner(right + up, 1, 0)};
}

void ParticleSystem::draw()
{
    if (!m_texture)
        return;
    // Cleared rather than made anew, so the memory serves again in the next frame.
    m_quads.clear();
    for (const Particle& particle : m_particles)
        m_quads.push_back(quad(particle));
    Renderer::shared().draw(m_quads, m_texture, m_additive ? BLEND_ADD : BLEND_PREMULTIPLIED);
}

}
