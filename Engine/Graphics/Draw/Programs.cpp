/*
 * Builds OpenGL programs from shader sources and keeps them by name and keywords. On the first
 * request for a pair, Get has Load read the source with its includes, compile it for both stages
 * and link the result; later requests find it in the map. A failure on the way travels as an
 * exception to Load, which logs it and builds the plain pink program instead. Apply sets uniforms
 * on whichever program is in use, so Use has to come before it.
 */
#include "Engine/Graphics/Draw/Programs.h"

#include <sstream>
#include <stdexcept>

#include "Engine/Core/Log.h"
#include "Engine/Graphics/Material.h"
#include "Engine/Graphics/Texture.h"
#include "Engine/Scene/Content.h"
#include "Engine/System/Files.h"

namespace Gpu {

namespace {

// Needs nothing but the place of the mesh. Screens and full-screen passes are left unpainted.
constexpr const char* StandInVertex = R"(#version 300 es
precision highp float;
layout(std140) uniform Frame { mat4 uToClip; };
layout(location = 0) in vec3 aPosition;
layout(location = 4) in vec4 aRow0;
layout(location = 5) in vec4 aRow1;
layout(location = 6) in vec4 aRow2;
void main() {
    vec4 p = vec4(aPosition, 1.0);
    gl_Position = uToClip * vec4(dot(aRow0, p), dot(aRow1, p), dot(aRow2, p), 1.0);
})";
constexpr const char* StandInFragment = R"(#version 300 es
precision highp float;
out vec4 oColor;
void main() { oColor = vec4(1.0, 0.24, 0.78, 1.0); })";

/// With the files it includes. Messages of the compiler name the lines as "file:line".
std::string ReadSource(const std::string& name, std::vector<std::string>& files) {
    const std::string path = "Shaders/" + name;
    const auto text = Files::Read(Content::FilePath(path));
    if (!text) throw std::runtime_error(path + " cannot be read");
    // Taken before any include adds its own path, so it stays the index of this file: the shader
    // itself is 0, the first file it includes is 1.
    const std::size_t number = files.size();
    files.push_back(path);

    std::string source = "#line 1 " + std::to_string(number) + "\n";
    std::istringstream lines(*text);
    std::string line;
    for (int i = 1; std::getline(lines, line); ++i) {
        // Only a line that begins exactly like this counts; an indented include goes to the
        // compiler as it is.
        if (!line.starts_with("#include \"")) {
            source += line + "\n";
            continue;
        }
        // The name starts after the 10 characters of the prefix and ends before the last quote: in
        // #include "Sky.glsl" that quote is at 18, which leaves 8 characters. Names count from
        // Shaders/, wherever the including file lies.
        source += ReadSource(line.substr(10, line.rfind('"') - 10), files);
        source += "#line " + std::to_string(i + 1) + " " + std::to_string(number) + "\n";
    }
    return source;
}

GLuint Compile(GLenum stage, const std::string& source) {
    const GLuint shader = glCreateShader(stage);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint isGood = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
    if (isGood) return shader;
    char message[2000] = "";
    glGetShaderInfoLog(shader, sizeof(message), nullptr, message);
    // A plain number has no owner, so it must be deleted before the exception leaves.
    glDeleteShader(shader);
    throw std::runtime_error(message);
}

ProgramId Link(const std::string& vertex, const std::string& fragment) {
    ProgramId program;
    for (const auto& [stage, source] : {std::pair(GL_VERTEX_SHADER, &vertex), {GL_FRAGMENT_SHADER, &fragment}}) {
        const GLuint shader = Compile(GLenum(stage), *source);
        glAttachShader(program, shader);
        // While attached, the shader is only marked for deletion, and it goes when the program
        // does.
        glDeleteShader(shader);
    }
    glLinkProgram(program);
    GLint isGood = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isGood);
    if (isGood) return program;
    char message[2000] = "";
    glGetProgramInfoLog(program, sizeof(message), nullptr, message);
    throw std::runtime_error(message);
}

Program Load(const std::string& name, const std::vector<std::string>& keywords) {
    std::vector<std::string> files;
    try {
        // The version has to stand before all else, so the keywords follow it and the files bring
        // none of their own.
        std::string head = "#version 300 es\n";
        for (const std::string& keyword : keywords) head += "#define " + keyword + "\n";
        const std::string source = ReadSource(name + ".glsl", files);
        // Both stages get the same text; it can tell them apart only by VERTEX.
        return Program(Link(head + "#define VERTEX\n" + source, head + source), false);
    } catch (const std::exception& error) {
        std::string message = "The shader Shaders/" + name + ".glsl cannot be used: " + error.what();
        // Starts at 1, since file 0 is the shader that the message already names.
        for (std::size_t i = 1; i < files.size(); ++i) message += "\n" + std::to_string(i) + " is " + files[i];
        Log::Error(message);
        return Program(Link(StandInVertex, StandInFragment), true);
    }
}

}    // namespace

Program::Program(ProgramId id, bool isStandIn) : _id(std::move(id)), _isStandIn(isStandIn) {
    const GLuint frame = glGetUniformBlockIndex(_id, "Frame");
    // GLSL ES 3.00 cannot name a binding in the shader itself, so the block is tied to point 0
    // here.
    if (frame != GL_INVALID_INDEX) glUniformBlockBinding(_id, frame, 0);
    // glUniform calls reach only the program in use. The units set below then stay with the
    // program, so once is enough.
    Use();
    glUniform1i(Place("uNoise"), NoiseUnit);
    glUniform1i(Place("uShadowMap"), ShadowUnit);
    glUniform1i(Place("uDepth"), DepthUnit);
    glUniform1i(Place("uTexture"), PictureUnit);
}

GLint Program::Place(const std::string& name) const {
    const auto found = _places.find(name);
    if (found != _places.end()) return found->second;
    // A place of -1 is kept as well, so OpenGL is asked only once for each name.
    return _places[name] = glGetUniformLocation(_id, name.c_str());
}

void Program::Apply(const Material& material) const {
    for (const auto& [property, value] : material.Values().numbers) {
        const GLint place = Place(std::string(ShaderProperty::Name(property)));
        if (place >= 0) glUniform4fv(place, 1, &value.x);
    }
    // The units up to PictureUnit are taken, so a material's own textures start at 4. The number
    // grows only for a texture that is really bound.
    int unit = PictureUnit + 1;
    for (const auto& [property, texture] : material.Values().textures) {
        const GLint place = Place(std::string(ShaderProperty::Name(property)));
        if (place < 0 || !texture) continue;
        glActiveTexture(GL_TEXTURE0 + GLenum(unit));
        glBindTexture(GL_TEXTURE_2D, PictureOf(*texture).image);
        glUniform1i(place, unit++);
    }
}

const Program& Programs::Get(const std::string& name, const std::vector<std::string>& keywords) {
    // The order of keywords counts: "Water A B" and "Water B A" would be two programs.
    std::string key = name;
    for (const std::string& keyword : keywords) key += " " + keyword;
    const auto found = _programs.find(key);
    // Failed programs are stored too, so each is logged once. References into a map outlive later
    // insertions, so those handed out stay good.
    return found != _programs.end() ? found->second : _programs.emplace(key, Load(name, keywords)).first->second;
}

}    // namespace Gpu
