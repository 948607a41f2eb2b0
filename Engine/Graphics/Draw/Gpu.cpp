/*
 * Makes and frees OpenGL objects by kind, describes vertex layouts, and copies meshes and textures
 * to the card. A handle keeps the context number it finds when it is made; when that number no
 * longer matches, it frees nothing and counts as stale. Copies are kept with their originals
 * through Kept: a mesh is filled on first use and after a change of context, a texture also when
 * its version changes. So a new surface needs its number set before the first handle is made on
 * it.
 */
#include "Engine/Graphics/Draw/Gpu.h"

#include "Engine/Graphics/Texture.h"

namespace Gpu {

namespace {
int context = 0;
}

int Context() { return context; }
// A new number makes the handles of the old one stale at once: their destructors skip the GL call,
// and Kept replaces what held them at the next use. A number must not come back for a later
// surface, or old handles would pass for current ones.
void SetContext(int number) { context = number; }

// A program's id is returned, the others are written through a pointer. If creation fails, the id
// stays 0, which Handle takes as nothing to free.
GLuint Generate(Kind kind) {
    GLuint id = 0;
    switch (kind) {
        case Kind::Buffer: glGenBuffers(1, &id); break;
        case Kind::VertexArray: glGenVertexArrays(1, &id); break;
        case Kind::Image: glGenTextures(1, &id); break;
        case Kind::Renderbuffer: glGenRenderbuffers(1, &id); break;
        case Kind::Framebuffer: glGenFramebuffers(1, &id); break;
        case Kind::Program: id = glCreateProgram(); break;
    }
    return id;
}

void Free(Kind kind, GLuint id) {
    switch (kind) {
        case Kind::Buffer: glDeleteBuffers(1, &id); break;
        case Kind::VertexArray: glDeleteVertexArrays(1, &id); break;
        case Kind::Image: glDeleteTextures(1, &id); break;
        case Kind::Renderbuffer: glDeleteRenderbuffers(1, &id); break;
        case Kind::Framebuffer: glDeleteFramebuffers(1, &id); break;
        case Kind::Program: glDeleteProgram(id); break;
    }
}

// The place in the list is the shader location: position 0, normal 1, color 2, sway 3. Instances
// begin at location 4, so a vertex drawn with them has room for four attributes at most.
template <>
std::span<const Attribute> AttributesOf<MeshVertex>() {
    static constexpr Attribute attributes[] = {{3, GL_FLOAT, offsetof(MeshVertex, position)},
                                               {3, GL_FLOAT, offsetof(MeshVertex, normal)},
                                               {4, GL_UNSIGNED_BYTE, offsetof(MeshVertex, color)},
                                               {4, GL_UNSIGNED_BYTE, offsetof(MeshVertex, sway)}};
    return attributes;
}
template <>
std::span<const Attribute> AttributesOf<LandVertex>() {
    static constexpr Attribute attributes[] = {{3, GL_FLOAT, offsetof(LandVertex, position)},
                                               {3, GL_FLOAT, offsetof(LandVertex, normal)},
                                               {4, GL_FLOAT, offsetof(LandVertex, shore)},
                                               {4, GL_FLOAT, offsetof(LandVertex, cliff)}};
    return attributes;
}
template <>
std::span<const Attribute> AttributesOf<WaterVertex>() {
    static constexpr Attribute attributes[] = {{3, GL_FLOAT, offsetof(WaterVertex, position)},
                                               {2, GL_FLOAT, offsetof(WaterVertex, shore)}};
    return attributes;
}
template <>
std::span<const Attribute> AttributesOf<PaintVertex>() {
    static constexpr Attribute attributes[] = {{3, GL_FLOAT, offsetof(PaintVertex, position)},
                                               {2, GL_FLOAT, offsetof(PaintVertex, uv)},
                                               {4, GL_UNSIGNED_BYTE, offsetof(PaintVertex, color)},
                                               {4, GL_FLOAT, offsetof(PaintVertex, shape)}};
    return attributes;
}
// A vertex attribute holds four numbers at most, so the matrix goes in as three rows of 16 bytes
// each. With tint and overlay that makes five locations, which must match Count in BindInstances.
template <>
std::span<const Attribute> AttributesOf<Instance>() {
    static constexpr Attribute attributes[] = {{4, GL_FLOAT, 0},
                                               {4, GL_FLOAT, 16},
                                               {4, GL_FLOAT, 32},
                                               {4, GL_FLOAT, offsetof(Instance, tint)},
                                               {4, GL_FLOAT, offsetof(Instance, overlay)}};
    return attributes;
}

// Writes into the bound vertex array and ties each attribute to the buffer bound to
// GL_ARRAY_BUFFER at that moment. For instances first is 4 and the stride 80; from the third
// instance on, start is 160, so tint (i = 3) lands at location 7 and byte 208.
void SetAttributes(std::span<const Attribute> attributes, std::size_t stride, int first, std::size_t start) {
    for (std::size_t i = 0; i < attributes.size(); ++i) {
        const Attribute& attribute = attributes[i];
        glEnableVertexAttribArray(GLuint(i) + GLuint(first));
        // Bytes are normalized, so 255 reaches the shader as 1.0; floats pass unchanged.
        glVertexAttribPointer(GLuint(i) + GLuint(first), attribute.size, attribute.type,
                              attribute.type == GL_UNSIGNED_BYTE, GLsizei(stride),
                              reinterpret_cast<const void*>(start + attribute.offset));
    }
}

void Fill(Triangles& triangles, std::span<const std::byte> vertices, std::span<const std::uint32_t> indices,
          std::span<const Attribute> attributes, std::size_t stride, GLenum use) {
    // The vertex array comes first because it records the index buffer bound after it. The
    // vertices must be bound before SetAttributes for the same reason. glBufferData replaces the
    // whole store, so the same Triangles can be filled again with another size.
    glBindVertexArray(triangles.vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, triangles.vertices);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size()), vertices.data(), use);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, triangles.indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size_bytes()), indices.data(), use);
    SetAttributes(attributes, stride);
    triangles.count = int(indices.size());
}

const Picture& PictureOf(const Texture& texture) {
    Picture& picture = Kept<Picture>(texture.drawn, [] { return Picture(); });
    // A fresh Picture has version 0, which a texture may have too; without isFilled such a texture
    // would be left without an upload. An upload binds the image on the active unit, an early
    // return binds nothing, so callers bind it themselves.
    const bool isNew = !std::exchange(picture.isFilled, true);
    if (!isNew && picture.version == texture.version) return picture;
    picture.version = texture.version;

    const std::vector<std::uint8_t> read = texture.read ? texture.read() : std::vector<std::uint8_t>();
    const std::vector<std::uint8_t>& pixels = texture.read ? read : texture.pixels;
    const bool isSingle = texture.channels == 1;
    glBindTexture(GL_TEXTURE_2D, picture.image);
    // By default GL takes rows to start at multiples of 4 bytes: a one-channel picture 5 wide
    // would be read as 8 bytes a row.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, isSingle ? GL_R8 : GL_RGBA8, texture.width, texture.height, 0,
                 isSingle ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, pixels.empty() ? nullptr : pixels.data());
    // Distance fields keep their exact values; pictures may shrink without glitter.
    const bool hasSmaller = !isSingle && !pixels.empty();
    if (hasSmaller) glGenerateMipmap(GL_TEXTURE_2D);
    // Without smaller levels the filter must not ask for them, or GL treats the texture as
    // incomplete. A texture without pixels just gets its storage here.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, hasSmaller ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    const int wrap = texture.repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    return picture;
}

}    // namespace Gpu
