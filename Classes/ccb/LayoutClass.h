#pragma once

#include "engine/input/Layer.h"
#include "engine/layout/LayoutReader.h"
#include "engine/node/Label.h"
#include "engine/ui/ScrollView.h"

#include <type_traits>

// Makes nodes of one class for the layout reader and leaves their properties to the kind of its engine base.
template <class Class, class Kind>
class LayoutClassLoader : public Kind {
public:
    engine::Node* createNode(engine::Node*, engine::LayoutReader*) override { return Class::create(); }
};

template <class Class>
using LoaderKindOf = std::conditional_t<std::is_base_of_v<engine::ScrollView, Class>, engine::ScrollViewLoader,
    std::conditional_t<std::is_base_of_v<engine::BitmapLabel, Class>, engine::BitmapLabelLoader,
        std::conditional_t<std::is_base_of_v<engine::Sprite, Class>, engine::SpriteLoader,
            std::conditional_t<std::is_base_of_v<engine::Layer, Class>, engine::LayerLoader, engine::NodeLoader>>>>;

// Defined by the class's source with the line below; the registry only knows the names.
template <class Class>
engine::NodeLoader* layoutLoader();

// LAYOUT_CLASS(CCBSceneBoot); stands in the source of each class that layouts name, and defines the create() that the
// class declares. The class also has its line in LayoutClasses.def.
#define LAYOUT_CLASS(Class) LAYOUT_CLASS_AS(Class, LoaderKindOf<Class>)

// For the layers whose layer settings in a layout must not be applied.
#define LAYOUT_CLASS_AS(Class, Kind)                                                                                   \
    Class* Class::create()                                                                                             \
    {                                                                                                                  \
        return engine::create<Class>();                                                                                \
    }                                                                                                                  \
    LAYOUT_LOADER_AS(Class, Kind)

// For a class that has its create() from elsewhere.
#define LAYOUT_LOADER(Class) LAYOUT_LOADER_AS(Class, LoaderKindOf<Class>)

#define LAYOUT_LOADER_AS(Class, Kind)                                                                                  \
    template <>                                                                                                        \
    engine::NodeLoader* layoutLoader<Class>()                                                                          \
    {                                                                                                                  \
        return engine::create<LayoutClassLoader<Class, Kind>>();                                                       \
    }                                                                                                                  \
    static_assert(true)
