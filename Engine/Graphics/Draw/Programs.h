#pragma once
#include <map>
#include <string>
#include <vector>

#include "Engine/Graphics/Draw/Gpu.h"

class Material;

namespace Gpu {

/// A shader made ready, and where its values go.
class Program {
public:
    Program(ProgramId id, bool isStandIn);
    void Use() const { glUseProgram(_id); }
    /// -1 if the shader does without it, which OpenGL takes without complaint.
    GLint Place(const std::string& name) const;
    /// Sets all the values that the shader knows.
    void Apply(const Material& material) const;
    bool IsStandIn() const { return _isStandIn; }

private:
    ProgramId _id;
    bool _isStandIn;
    mutable std::map<std::string, GLint, std::less<>> _places;
};

/// The programs under Content/Shaders, each made when first used. One that is missing or damaged is an error in the
/// log, and what it should have painted shows in pink.
class Programs {
public:
    /// Keywords switch parts of it on.
    const Program& Get(const std::string& name, const std::vector<std::string>& keywords = {});

private:
    std::map<std::string, Program> _programs;
};

// Texture units.
enum Unit { NoiseUnit, ShadowUnit, DepthUnit, PictureUnit };

}    // namespace Gpu
