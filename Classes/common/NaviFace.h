#pragma once

// The faces of the navigator, timelines of her layout.
enum NaviFace {
    FACE_NORMAL = 0,
    FACE_NORMAL_OPEN = 1, // "open" ones speak
    FACE_ANGRY = 2,
    FACE_ANGRY_OPEN = 3,
    FACE_SMILE = 4,
    FACE_SMILE_OPEN = 5,
    FACE_SAD = 6,
    FACE_SAD_OPEN = 7,
    FACE_CRY = 8,
    FACE_CRY_OPEN = 9,
    FACE_CRY_OPEN2 = 10,
    FACE_HAPPY = 11,
    FACE_FIGHT = 12,
};
