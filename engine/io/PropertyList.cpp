#include "engine/io/PropertyList.h"

#include "engine/core/Text.h"
#include "engine/io/Archive.h"
#include "engine/io/Files.h"

#include <pugixml.hpp>

#include <cmath>

namespace engine::propertyList {

// Deeper lists are damaged; they would only exhaust the stack.
static constexpr int DEEPEST = 100;

static bool readMembers(const pugi::xml_node& node, Dictionary* dictionary, int depth);
static bool readMembers(const pugi::xml_node& node, Array* array, int depth);

static Object* readNumber(const char* text)
{
    const std::optional<double> number = parseNumber(text);
    if (!number)
        return nullptr;
    if (*number == std::trunc(*number) && std::abs(*number) <= INT32_MAX)
        return Integer::create(static_cast<int>(*number));
    return Number::create(*number);
}

// Null when the value is damaged or of an unknown kind.
static Object* readValue(const pugi::xml_node& node, int depth)
{
    const std::string_view kind = node.name();
    if (kind == "string" || kind == "date")
        return String::create(node.child_value());
    if (kind == "integer" || kind == "real")
        return readNumber(node.child_value());
    if (kind == "true" || kind == "false")
        return Boolean::create(kind == "true");
    if (kind == "data") {
        std::optional<Bytes> bytes = base64Decode(node.child_value());
        return bytes ? String::create(std::move(*bytes)) : nullptr;
    }
    if (depth == DEEPEST)
        return nullptr;
    if (kind == "dict") {
        Dictionary* dictionary = Dictionary::create();
        return readMembers(node, dictionary, depth + 1) ? dictionary : nullptr;
    }
    if (kind == "array") {
        Array* array = Array::create();
        return readMembers(node, array, depth + 1) ? array : nullptr;
    }
    return nullptr;
}

// An empty list may hold white space.
static pugi::xml_node firstElement(const pugi::xml_node& node)
{
    return node.find_child([](const pugi::xml_node& child) { return child.type() == pugi::node_element; });
}

static bool readMembers(const pugi::xml_node& node, Dictionary* dictionary, int depth)
{
    for (pugi::xml_node key = firstElement(node); key; key = key.next_sibling()) {
        const pugi::xml_node valueNode = key.next_sibling();
        Object* value = std::string_view(key.name()) == "key" ? readValue(valueNode, depth) : nullptr;
        if (!value)
            return false;
        dictionary->set(key.child_value(), value);
        key = valueNode;
    }
    return true;
}

static bool readMembers(const pugi::xml_node& node, Array* array, int depth)
{
    for (pugi::xml_node item = firstElement(node); item; item = item.next_sibling()) {
        Object* value = readValue(item, depth);
        if (!value)
            return false;
        array->append(value);
    }
    return true;
}

Dictionary* read(std::string_view name)
{
    const std::optional<Bytes> xml = files::read(name);
    return xml ? parse(*xml) : nullptr;
}

Dictionary* parse(std::string_view xml)
{
    // Texts keep their white space and line ends.
    constexpr unsigned OPTIONS = pugi::parse_escapes | pugi::parse_cdata | pugi::parse_ws_pcdata_single;
    pugi::xml_document document;
    if (!document.load_buffer(xml.data(), xml.size(), OPTIONS))
        return nullptr;
    return as<Dictionary>(readValue(document.child("plist").child("dict"), 0));
}

static void writeValue(pugi::xml_node parent, const Object* value)
{
    const auto writeText = [&](const char* kind, const std::string& text) {
        parent.append_child(kind).text().set(text.c_str());
    };
    if (const auto* text = as<const String>(value))
        writeText("string", text->text());
    else if (const auto* integer = as<const Integer>(value))
        writeText("integer", std::to_string(integer->value()));
    else if (const auto* number = as<const Number>(value))
        writeText("real", numberText(number->value()));
    else if (const auto* boolean = as<const Boolean>(value))
        parent.append_child(boolean->value() ? "true" : "false");
    else if (const auto* dictionary = as<const Dictionary>(value)) {
        pugi::xml_node node = parent.append_child("dict");
        for (const std::string& key : dictionary->keys()) {
            node.append_child("key").text().set(key.c_str());
            writeValue(node, dictionary->get(key));
        }
    } else if (const auto* array = as<const Array>(value)) {
        pugi::xml_node node = parent.append_child("array");
        for (int i = 0; i < array->count(); ++i)
            writeValue(node, array->at(i));
    } else {
        writeText("string", {}); // Null, and what only the game knows; the other members keep their places.
    }
}

std::string write(const Dictionary& root)
{
    struct TextWriter : pugi::xml_writer {
        std::string text;
        void write(const void* data, size_t size) override { text.append(static_cast<const char*>(data), size); }
    };
    pugi::xml_document document;
    pugi::xml_node list = document.append_child("plist");
    list.append_attribute("version") = "1.0";
    writeValue(list, &root);
    TextWriter writer;
    document.save(writer, "\t", pugi::format_indent);
    return std::move(writer.text);
}

}
