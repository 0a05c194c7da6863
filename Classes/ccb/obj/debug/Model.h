#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

struct Vector3D {
    float x = 0, y = 0, z = 0;
};

using Face = std::vector<int>; // the corners of a triangle strip, by their numbers

struct MeshNormals {
    std::vector<Vector3D> normals;
    std::vector<Face> faces;
};

struct MeshMaterialList {
    std::vector<int> faceIndexes; // the material of each face
    std::vector<std::string> names;
};

struct Mesh {
    std::string name;
    std::vector<Vector3D> vertices;
    std::vector<Face> faces;
    MeshNormals normals;
    std::vector<std::array<float, 2>> textureCoords; // u and v of each vertex
    MeshMaterialList materialList;
};

struct Frame {
    std::string name;
    Mesh mesh;
};

struct Material {
    std::string name;
    std::array<float, 4> faceColour{};
    float power = 0;
    std::array<float, 3> specular{}, emissive{};
};

// What a model file holds. Every corner of every face has a vertex and a place in the texture.
struct Model {
    std::vector<Frame> frames;
    std::vector<Material> materials;
};

// Reads a text file that begins "xof 0303txt 0032" and holds nothing but materials and frames with one mesh each;
// content/models/ has examples. False, with the model empty, for any other.
bool qnParse3DModelAsXFILE(std::string_view file, Model* model);
void qnRelease3DModel(Model* model);
