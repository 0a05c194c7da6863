#pragma once

#include "engine/math/Random.h"
#include "engine/node/Sprite.h"

namespace engine {

// Many short-lived pictures from one description. Emission starts on entering the stage. Without a picture it draws
// nothing but finishes all the same.
//
// Keys of the description: textureFileName, textureImageData (Base64 of a packed picture, for when the file is
// missing), duration, maxParticles, emissionRate, life, speed, angle, gravityX, gravityY, radialAcceleration,
// tangentialAcceleration, sourceX/Y, startSize, finishSize (-1: as at the start), startSpin, finishSpin, startColour
// and finishColour (…Red, …Green, …Blue, …Alpha, 0 to 1), additive. What may vary has a second key with Variance after
// its name: lifeVariance, sourceVarianceX, startColourVarianceRed.
class ParticleSystem : public Node, public Tinted {
public:
    static ParticleSystem* create(std::string_view file);                                         // null when missing
    static ParticleSystem* create(const Dictionary* description, const std::string& folder = {}); // of its pictures
    ParticleSystem();

    float duration() const { return m_duration; } // -1: for ever
    float life() const { return m_life; }         // an effect lasts duration() + life()
    bool isFinished() const;
    int particleCount() const { return static_cast<int>(m_particles.size()); }
    void setRemoveWhenFinished(bool on) { m_removeWhenFinished = on; }

    void enter() override;
    void update(float seconds) override;
    void draw() override;

private:
    struct Range {
        float middle = 0, spread = 0;
    };
    struct Particle {
        // The emitter's place at its birth, in the design area: particles stay behind when the emitter moves.
        Point origin;
        Point position, speed; // from there, in the node's space
        float age = 0, life = 1, size = 0, sizeStep = 0, spin = 0, spinStep = 0;
        float colour[4]{}, colourStep[4]{};
        float radial = 0, tangential = 0;

        void move(float seconds, Point gravity);
    };

    bool isEmitting() const;
    void read(const Dictionary& description, const std::string& folder);
    float pick(Range range) { return m_random.around(range.middle, range.spread); }
    void emit(Point origin);
    Quad quad(const Particle& particle) const;

    Ref<Texture> m_texture;
    std::vector<Particle> m_particles;
    std::vector<Quad> m_quads; // kept for its room
    EffectRandom m_random;
    Range m_lifeRange, m_speed, m_angle, m_radial, m_tangential, m_startSize, m_finishSize, m_startSpin, m_finishSpin;
    Range m_sourceX, m_sourceY, m_startColour[4], m_finishColour[4];
    Point m_gravity;
    float m_duration = -1, m_life = 0, m_rate = 0;
    double m_elapsed = 0, m_due = 0; // m_due: particles, in parts
    int m_most = 0;
    bool m_removeWhenFinished = false, m_additive = false;
};

}
