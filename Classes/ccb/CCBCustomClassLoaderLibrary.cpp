/*
 * Pairs the class names used in layouts with their loaders and adds the pairs to the engine's
 * loader library, or takes them out. The list in LayoutClasses.def is included twice with a
 * different LAYOUT_ENTRY, so one line there gives both a declaration and a table row.
 */
#include "ccb/CCBCustomClassLoaderLibrary.h"

#include "ccb/LayoutClass.h"

// Declares each class and its loader function, so the table needs no class headers. An entry whose
// loader is defined nowhere fails at link time.
#define LAYOUT_ENTRY(Class, name)                                                                                      \
    class Class;                                                                                                       \
    template <>                                                                                                        \
    engine::NodeLoader* layoutLoader<Class>();
#include "ccb/LayoutClasses.def"
#undef LAYOUT_ENTRY

#define LAYOUT_ENTRY(Class, name) {name, layoutLoader<Class>()},
static const CustomClassEntry g_CustomClassEntry[] = {
#include "ccb/LayoutClasses.def"
};
#undef LAYOUT_ENTRY

CCBCustomClassLoaderLibrary* CCBCustomClassLoaderLibrary::m_SharedCustomClassLoaderLibrary = nullptr;

CCBCustomClassLoaderLibrary* CCBCustomClassLoaderLibrary::sharedCustomClassLoaderLibrary()
{
    if (!m_SharedCustomClassLoaderLibrary)
        m_SharedCustomClassLoaderLibrary = new CCBCustomClassLoaderLibrary;
    return m_SharedCustomClassLoaderLibrary;
}

void CCBCustomClassLoaderLibrary::purgeSharedCustomClassLoaderLibrary()
{
    delete m_SharedCustomClassLoaderLibrary;
    m_SharedCustomClassLoaderLibrary = nullptr;
}

void CCBCustomClassLoaderLibrary::registerCustomClassLoader()
{
    for (const CustomClassEntry& entry : g_CustomClassEntry)
        engine::LoaderLibrary::shared().add(entry.className, entry.loader);
}

void CCBCustomClassLoaderLibrary::unregisterCustomClassLoader()
{
    // Goes by name only. The table keeps its references, so the same loaders can be registered
    // again.
    for (const CustomClassEntry& entry : g_CustomClassEntry)
        engine::LoaderLibrary::shared().remove(entry.className);
}
