// Writes what each class that layouts can name wants from its layout, for the content compiler.
#include "ccb/CCBCustomClassLoaderLibrary.h"
#include "content/gallery/GalleryScreen.h"
#include "engine/layout/LayoutBindings.h"
#include "engine/layout/LayoutReader.h"
#include "engine/node/ParticleSystem.h"

#include <cxxabi.h>
#include <fstream>
#include <iostream>
#include <map>
#include <memory>
#include <set>

using namespace engine;

namespace {

// A living instance of a class. The Ref keeps the node alive until the end, because members of
// other classes are tested against it.
struct Sample {
    std::string className;
    Ref<Node> node;
};

// Turns the compiler's internal type name into the one written in C++. The demangler allocates its
// result with malloc, hence `std::free` as the deleter; a name that it cannot read is returned
// unchanged.
std::string readable(const char* type)
{
    int status = 0;
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type, nullptr, nullptr, &status), std::free);
    return status == 0 ? name.get() : type;
}

// The engine's kind whose properties the class takes from a layout. Derived kinds come first.
std::string kindOf(NodeLoader* loader)
{
    if (as<ScrollViewLoader>(loader))
        return "ScrollView";
    if (as<LayerLoader>(loader))
        return "Layer";
    if (as<BitmapLabelLoader>(loader))
        return "BitmapLabel";
    if (as<SpriteLoader>(loader))
        return "Sprite";
    return "Node";
}

// Writes a layout that holds nothing but a root of this kind and reads it back, so that the node
// comes from the same reader as those of real layouts.
Node* makeKind(const std::string& kind)
{
    if (kind == "ParticleSystem") // A layout without a description gets none.
        return create<ParticleSystem>();
    LayoutFile layout;
    layout.root.kind = kind;
    return LayoutReader::readBytes(layout.write());
}

// Quotes a text for YAML, where a single quote inside single quotes is doubled: it's becomes
// 'it''s'. Nothing else needs an escape there.
std::string quoted(const std::string& text)
{
    std::string safe = "'";
    for (const char c : text)
        safe += c == '\'' ? std::string("''") : std::string(1, c);
    return safe + "'";
}

// Writes one line such as `controls: ['a', 'b']`, indented to sit below a class or below "types".
// An empty list writes nothing, so whoever reads the file has to take a missing key as an empty
// list.
void writeList(std::ostream& out, const std::string& name, const std::vector<std::string>& texts)
{
    if (texts.empty())
        return;
    out << "    " << name << ": [";
    for (size_t index = 0; index < texts.size(); index++)
        out << (index ? ", " : "") << quoted(texts[index]);
    out << "]\n";
}

// Called once for the required members and once for the optional ones. The heading waits for the
// first member that fits, so that no heading stands without entries.
void writeMembers(std::ostream& out, const char* name, const LayoutBindings& bindings, bool optional)
{
    bool first = true;
    for (const LayoutBindings::Member& member : bindings.members()) {
        if (member.optional != optional)
            continue;
        if (first)
            out << "    " << name << ":\n";
        first = false;
        out << "      " << quoted(member.name) << ": " << quoted(readable(member.type)) << "\n";
    }
}

// The classes that a member takes.
std::vector<std::string> accepted(const LayoutBindings::Member& member, const std::vector<Sample>& samples)
{
    std::vector<std::string> classes;
    for (const Sample& sample : samples) {
        if (member.accepts(sample.node))
            classes.push_back(sample.className);
    }
    return classes;
}

}

int main(int argc, char** argv)
{
    if (argc != 2) {
        std::cerr << "usage: content_contract FILE\n";
        return 2;
    }
    LoaderLibrary& library = LoaderLibrary::shared();
    // Has to be taken before the registrations below: these names are the engine's kinds, and what
    // `names()` lists beyond them afterwards are the registered classes.
    const std::vector<std::string> kinds = library.names();
    GalleryScreen::registerClass();
    CCBCustomClassLoaderLibrary::sharedCustomClassLoaderLibrary()->registerCustomClassLoader();

    const std::set<std::string> ownKinds(kinds.begin(), kinds.end());
    std::vector<Sample> samples;
    for (const std::string& name : library.names()) {
        // Kinds are made by reading a tiny layout, registered classes by their own loader, here
        // without a parent or a reader.
        Node* node = ownKinds.contains(name) ? makeKind(name) : library.find(name)->createNode(nullptr, nullptr);
        // A class that cannot be made is reported and left out of the file, but does not make the
        // run fail.
        if (node)
            samples.push_back({name, node});
        else
            std::cerr << "content_contract: " << name << " cannot be made\n";
    }

    std::ofstream out(argv[1]);
    // Gathers the member types of all classes while these are written, as "types" comes after them
    // in the file. The map keeps the types sorted, whichever class names them first.
    std::map<std::string, std::vector<std::string>> types;
    out << "classes:\n";
    for (const Sample& sample : samples) {
        const bool isKind = ownKinds.contains(sample.className);
        out << "  " << quoted(sample.className)
            << ":\n    kind: " << (isKind ? sample.className : kindOf(library.find(sample.className))) << "\n";
        // Classes that bind nothing have their kind as their only entry.
        auto* bound = as<LayoutBound>(sample.node);
        if (!bound)
            continue;
        const LayoutBindings bindings = bound->describeLayout();
        writeMembers(out, "members", bindings, false);
        writeMembers(out, "optional", bindings, true);
        writeList(out, "controls", bindings.controlNames());
        writeList(out, "menus", bindings.menuNames());
        writeList(out, "callbacks", bindings.callbackNames());
        writeList(out, "properties", bindings.propertyNames());
        writeList(out, "timelines", bindings.timelines());
        // Many members share a type; the answer for the first one stands, and later ones change
        // nothing. This needs the full list of samples, which is why they are all made before the
        // writing starts.
        for (const LayoutBindings::Member& member : bindings.members())
            types.try_emplace(readable(member.type), accepted(member, samples));
    }
    out << "types:\n";
    // A type that no sample fits does not appear, since `writeList` skips empty lists.
    for (const auto& [type, classes] : types)
        writeList(out, quoted(type), classes);
    // Closing flushes the last of the text, so that a write that fails only now still shows in the
    // stream and turns into exit code 1.
    out.close();
    return out ? 0 : 1;
}
