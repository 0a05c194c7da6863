#pragma once

#include "engine/layout/LayoutReader.h"

// Tells the layout reader of every class that layout files name. The launch registers them once, before the first
// layout.
class CCBCustomClassLoaderLibrary {
public:
    static CCBCustomClassLoaderLibrary* sharedCustomClassLoaderLibrary();
    static void purgeSharedCustomClassLoaderLibrary();

    void registerCustomClassLoader();
    void unregisterCustomClassLoader();

private:
    static CCBCustomClassLoaderLibrary* m_SharedCustomClassLoaderLibrary;
};

struct CustomClassEntry {
    const char* className;
    engine::Ref<engine::NodeLoader> loader; // made while the library loads
};
