#pragma once

#include "engine/core/Object.h"
#include "save/SaveData.h"

// An owned card's record as an object, for scene parameters.
class CCSaveCharacterData : public engine::Object {
public:
    explicit CCSaveCharacterData(SaveCharacterData data = {}) : data(std::move(data)) {}
    static CCSaveCharacterData* create(SaveCharacterData data)
    {
        return engine::create<CCSaveCharacterData>(std::move(data));
    }

    SaveCharacterData data;
};
