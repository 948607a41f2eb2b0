#pragma once
#include <epoxy/gl.h>

#include <cstddef>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "Engine/Graphics/Land/LandShape.h"
#include "Engine/Graphics/Paint.h"

/// What lies on the graphics card, and goes with these objects. Meshes and pictures may outlive the surface on which
/// they were drawn: then there is nothing left to free.
namespace Gpu {

/// Each surface for drawing has a number of its own; 0 while there is none.
int Context();
void SetContext(int number);

enum class Kind { Buffer, VertexArray, Image, Renderbuffer, Framebuffer, Program };
GLuint Generate(Kind kind);
void Free(Kind kind, GLuint id);

/// One thing that the card knows by a number.
template <Kind Which>
class Handle {
public:
    Handle() : _id(Generate(Which)) {}
    Handle(Handle&& other) noexcept : _id(std::exchange(other._id, 0)), _context(other._context) {}
    Handle& operator=(Handle&& other) noexcept {
        std::swap(_id, other._id);
        std::swap(_context, other._context);
        return *this;
    }
    ~Handle() {
        if (_id && IsCurrent()) Free(Which, _id);
    }
    operator GLuint() const { return _id; }
    bool IsCurrent() const { return _context == Context(); }

private:
    GLuint _id;
    int _context = Context();
};

using Buffer = Handle<Kind::Buffer>;
using VertexArray = Handle<Kind::VertexArray>;
using Image = Handle<Kind::Image>;
using Renderbuffer = Handle<Kind::Renderbuffer>;
using Framebuffer = Handle<Kind::Framebuffer>;
using ProgramId = Handle<Kind::Program>;

/// One place where a mesh stands.
struct Instance {
    Vector4 rows[3];
    Vector4 tint{1};
    Vector4 overlay{0};

    Instance() = default;
    explicit Instance(const Matrix4& place) {
        for (int i = 0; i < 3; ++i) rows[i] = {place[0][i], place[1][i], place[2][i], place[3][i]};
    }
};

struct Triangles {
    VertexArray vertexArray;
    Buffer vertices, indices;
    int count = 0;    // of indices
    bool IsCurrent() const { return vertexArray.IsCurrent(); }
};

struct Attribute {
    int size;
    GLenum type;
    std::size_t offset;
};
void SetAttributes(std::span<const Attribute> attributes, std::size_t stride, int first = 0,
                   std::size_t start = 0);

template <class Vertex>
std::span<const Attribute> AttributesOf();

void Fill(Triangles& triangles, std::span<const std::byte> vertices, std::span<const std::uint32_t> indices,
          std::span<const Attribute> attributes, std::size_t stride, GLenum use = GL_STATIC_DRAW);
template <class Vertex>
void Fill(Triangles& triangles, const std::vector<Vertex>& vertices, const std::vector<std::uint32_t>& indices,
          GLenum use = GL_STATIC_DRAW) {
    Fill(triangles, std::as_bytes(std::span(vertices)), indices, AttributesOf<Vertex>(), sizeof(Vertex), use);
}

/// What was kept with the original, made anew where there is none.
template <class T, class Make>
T& Kept(const Drawn& drawn, Make make) {
    auto* kept = static_cast<T*>(drawn.copy.get());
    if (!kept || !kept->IsCurrent()) {
        auto fresh = std::make_shared<T>(make());
        kept = fresh.get();
        drawn.copy = std::move(fresh);
    }
    return *kept;
}

/// The copy of a Mesh or of a Surface of the land.
template <class Original>
const Triangles& TrianglesOf(const Original& original) {
    return Kept<Triangles>(original.drawn, [&] {
        Triangles triangles;
        Fill(triangles, original.vertices, original.indices);
        return triangles;
    });
}

struct Picture {
    Image image;
    std::uint32_t version = 0;
    bool isFilled = false;
    bool IsCurrent() const { return image.IsCurrent(); }
};
/// Brought up to date.
const Picture& PictureOf(const Texture& texture);

}    // namespace Gpu
