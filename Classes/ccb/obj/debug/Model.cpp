/*
 * Turns the text of a model file into a Model in two passes. tokensOf() cuts the text into words,
 * numbers and braces, dropping separators and comments; Parser then walks the tokens once, with
 * one read() overload for each kind of block, list or value. The first token that doesn't fit
 * makes the whole chain of reads answer false, and qnParse3DModelAsXFILE() then empties the
 * half-filled model.
 */
#include "ccb/obj/debug/Model.h"

#include <algorithm>
#include <climits>
#include <cstdlib>
#include <utility>

namespace {

// A comment takes its line feed with it, so the token before it goes on in the next line. An opening brace ends the
// token that it touches; a closing one stands alone.
std::vector<std::string> tokensOf(std::string_view text)
{
    static constexpr std::string_view SEPARATORS = "\t\n\r ,;";

    std::vector<std::string> tokens;
    std::string token;
    bool holdsSlash = false; // it may be the first of two
    const auto endToken = [&] {
        // Runs of separators yield no empty tokens, so the number readers can rely on at least one
        // letter.
        if (!token.empty())
            tokens.push_back(std::exchange(token, {}));
    };
    for (size_t at = 0; at < text.size(); ++at) {
        const char letter = text[at];
        // The first slash is only held back; a second one turns the flag off again and so marks a
        // comment.
        if (letter == '/')
            holdsSlash = !holdsSlash;
        if (letter == '#' || (letter == '/' && !holdsSlash)) {
            // Leaves the position on the line feed, which the loop then steps over. Without a line
            // feed the text ends here.
            at = std::min(text.find('\n', at), text.size());
        } else if (SEPARATORS.find(letter) != SEPARATORS.npos) {
            // A slash that ends a token is dropped, while one standing alone is held for the next
            // token: "a/ b" gives "a" and "b", but "a / b" gives "a" and "/b".
            holdsSlash = holdsSlash && token.empty();
            endToken();
        } else if (letter != '/') {
            if (std::exchange(holdsSlash, false))
                token += '/';
            if (letter == '}')
                endToken();
            token += letter;
            // "MeshNormals{" therefore becomes a single token, which take("MeshNormals") refuses;
            // the format needs a space there.
            if (letter == '{' || letter == '}')
                endToken();
        }
    }
    endToken();
    return tokens;
}

// Each read answers whether the tokens held what it expects.
class Parser {
public:
    explicit Parser(std::string_view text) : m_tokens(tokensOf(text)) {}

    bool read(Model& model)
    {
        while (left() > 0) {
            const bool isRead = take("Material") ? read(model.materials.emplace_back())
                                                 : take("Frame") && read(model.frames.emplace_back());
            if (!isRead)
                return false;
        }
        return true;
    }

private:
    // ---- Blocks

    bool read(Material& material)
    {
        // The operands run from left to right, so their order is the order of the file. The
        // texture's file name is skipped, not kept.
        return read(material.name) && take("{") && read(material.faceColour) && read(material.power)
               && read(material.specular) && read(material.emissive) && take("TextureFileName") && take("{") && skip(1)
               && take("}") && take("}");
    }

    bool read(Frame& frame)
    {
        // The frame's own opening brace is taken by the last branch of the loop. The 16 numbers of
        // a matrix are passed over, so vertices stay as the mesh gives them.
        bool isSound = read(frame.name);
        while (isSound && !take("}")) {
            if (take("FrameTransformMatrix"))
                isSound = take("{") && skip(16) && take("}");
            else if (take("Mesh"))
                isSound = read(frame.mesh);
            else
                isSound = take("{");
        }
        return isSound;
    }

    bool read(Mesh& mesh)
    {
        bool isSound = read(mesh.name) && take("{") && read(mesh.vertices) && read(mesh.faces);
        while (isSound && !take("}")) {
            if (take("MeshNormals"))
                isSound = take("{") && read(mesh.normals.normals) && read(mesh.normals.faces) && take("}");
            else if (take("MeshTextureCoords"))
                isSound = take("{") && read(mesh.textureCoords) && take("}");
            else
                isSound = take("MeshMaterialList") && read(mesh.materialList);
        }
        // Checked only at the end, because the texture coordinates follow the faces. With 4
        // vertices but 3 coordinates, corner 3 is refused. qnDraw3DModel() indexes both lists
        // without a check and depends on this.
        return isSound && liesWithin(mesh.faces, std::min(mesh.vertices.size(), mesh.textureCoords.size()))
               && liesWithin(mesh.normals.faces, mesh.normals.normals.size());
    }

    bool read(MeshMaterialList& list)
    {
        // The number of names comes first but is needed last: "{ 2 3 0 1 1 { a b } }" holds two
        // names and three face indexes.
        int materials = 0;
        return take("{") && read(materials) && read(list.faceIndexes) && take("{") && read(list.names, materials)
               && take("}") && take("}");
    }

    static bool liesWithin(const std::vector<Face>& faces, size_t count)
    {
        const auto exists = [&](int corner) { return corner >= 0 && static_cast<size_t>(corner) < count; };
        return std::ranges::all_of(faces, [&](const Face& face) { return std::ranges::all_of(face, exists); });
    }

    // ---- Lists

    template <class T>
    bool read(std::vector<T>& list) // behind its count
    {
        int count = 0;
        // For faces this nests: the outer count is that of the faces, and each face then brings
        // the count of its corners.
        return read(count) && read(list, count);
    }

    // No element is shorter than a token, so no count can ask for more memory than the file is worth.
    template <class T>
    bool read(std::vector<T>& list, int count)
    {
        if (count < 0 || static_cast<size_t>(count) > left())
            return false;
        list.assign(count, {});
        return std::ranges::all_of(list, [this](T& element) { return read(element); });
    }

    template <size_t N>
    bool read(std::array<float, N>& numbers)
    {
        return std::ranges::all_of(numbers, [this](float& number) { return read(number); });
    }

    bool read(Vector3D& vector) { return read(vector.x) && read(vector.y) && read(vector.z); }

    // ---- Single tokens

    bool read(std::string& name)
    {
        static constexpr size_t LONGEST = 64;

        if (!skip(1))
            return false;
        // A longer name is cut to 64 characters without failing.
        name = last().substr(0, LONGEST);
        return true;
    }

    bool read(int& number) // decimal, or by its prefix hexadecimal or octal
    {
        if (!skip(1))
            return false;
        char* end = nullptr;
        // Base 0 reads "0x10" as 16 and "010" as 8. "08" stops at the 8, so endsLast() refuses it.
        // A value too large for long long is clamped by strtoll and still fails the range check.
        const long long value = std::strtoll(last().c_str(), &end, 0);
        number = static_cast<int>(value);
        return endsLast(end) && value >= INT_MIN && value <= INT_MAX;
    }

    bool read(float& number)
    {
        if (!skip(1))
            return false;
        char* end = nullptr;
        number = std::strtof(last().c_str(), &end);
        return endsLast(end);
    }

    // Moves on only when the word matches, so callers can try several words in turn on the same
    // token.
    bool take(std::string_view word) { return left() > 0 && m_tokens[m_next] == word && skip(1); }

    bool skip(size_t count)
    {
        if (count > left())
            return false;
        m_next += count;
        return true;
    }

    size_t left() const { return m_tokens.size() - m_next; }
    // Needs a successful skip() before it, or there is no token behind m_next.
    const std::string& last() const { return m_tokens[m_next - 1]; }
    bool endsLast(const char* end) const { return end == last().data() + last().size(); }

    std::vector<std::string> m_tokens;
    size_t m_next = 0;
};

}

bool qnParse3DModelAsXFILE(std::string_view file, Model* model)
{
    static constexpr std::string_view HEADER = "xof 0303txt 0032";

    // Whatever the model held is gone, even when the header turns out to be wrong.
    qnRelease3DModel(model);
    if (file.starts_with(HEADER) && Parser(file.substr(HEADER.size())).read(*model))
        return true;
    qnRelease3DModel(model);
    return false;
}

void qnRelease3DModel(Model* model)
{
    *model = {};
}
