#pragma once

#include "engine/core/Object.h"
#include "puzzle/PuzzleAttack.h"

class PuzzleObj;

class PuzzleObjDelegate {
public:
    virtual ~PuzzleObjDelegate() = default;
    virtual void notificationActionEnd(PuzzleObj* obj) {} // its cargo has arrived
};

// A pop-up or soldier of the battle: it acts for a while, delivers its cargo and dies. The battle manager lists and
// updates it, and drops it in the frame in which it died. As it stands it delivers in its first update.
class PuzzleObj : public engine::Object {
public:
    enum ObjType { POPUP = 0, SOLDIER = 1, MATERIAL = 2 }; // the turn waits for soldiers and materials

    explicit PuzzleObj(ObjType type = POPUP) : m_objType(type) {}

    void update(float seconds) override;
    // Before it leaves the list: no callback may reach it any more.
    virtual void releaseBefore() {}
    virtual void setDeath() { m_dead = true; }
    bool isDead() const { return m_dead; }

    ObjType getObjType() const { return m_objType; }
    void setDelegate(PuzzleObjDelegate* delegate) { m_delegate = delegate; }
    PuzzleObjDelegate* getDelegate() const { return m_delegate; }
    void setCargo(PuzzleCargo cargo) { m_cargo = std::move(cargo); }
    const PuzzleCargo& getCargo() const { return m_cargo; }

protected:
    void deliver(); // tells the delegate
    void finish();  // delivers and dies

private:
    ObjType m_objType;
    bool m_dead = false;
    PuzzleObjDelegate* m_delegate = nullptr;
    PuzzleCargo m_cargo;
};
