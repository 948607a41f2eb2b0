// Renders every icon that content files name and that is missing: "Icons/Axe" shows Models/Axe, and
// "Icons/Portraits/Kit" the head of Models/Kit. Delete a picture to have it made anew.
//
//     bash -c 'source Tools/setup; build release Icons; build/release/Icons'
#include <cstdio>
#include <filesystem>
#include <regex>
#include <set>

#include "Engine/Graphics/Images.h"
#include "Engine/Graphics/Models/ModelShape.h"
#include "Engine/Scene/Content.h"
#include "Engine/Scene/ContentFiles.h"
#include "Engine/World.h"

namespace {

constexpr int Size = 256, LargeSize = 512;    // pixels a side; the world map shows its islands large
// A 256-pixel icon is thus drawn on a grid of 1024 by 1024 samples, and each pixel averages 16 of
// them.
constexpr int Samples = 4;                    // a side of each pixel
// The share of the picture left free on each side, so the longer side of what is framed fills 92
// percent.
constexpr float Margin = 0.04f;

const Quaternion View = Math::FromEuler({24, 205, 0});               // from the front, a little from above
const Vector3 Sun = glm::normalize(Vector3(-0.5f, 0.8f, -0.55f));    // as the eye sees it

// A vertex ready for drawing. Project first fills the place in the model's units, then turns it
// into grid samples, with y running down.
struct Point {
    Vector3 place;    // as the eye sees it: right, up, away
    Vector3 color;
};

float Ramp(float from, float to, float value) { return glm::smoothstep(from, to, value); }

/// The game's own light on a clear afternoon, without shadows: see Content/Shaders/Light.glsl.
Vector3 Lit(const MeshVertex& vertex) {
    // The normal is turned into the eye's space, where Sun is also given, so the light stays fixed
    // to the picture.
    const Vector3 normal = glm::normalize(glm::inverse(View) * vertex.normal);
    // The alpha of a vertex colour tells how open the spot is: 0 dims sun and ambient light and
    // takes away the rim.
    const float open = float(vertex.color.a) / 255;
    const Vector3 color = Vector3(vertex.color.r, vertex.color.g, vertex.color.b) / 255.0f;
    // Squaring takes the painted colour to roughly linear light; the square root at the end turns
    // it back.
    const Vector3 albedo = color * color;

    const Vector3 air =
        glm::mix(Vector3(0.95f, 0.80f, 0.62f), Vector3(0.80f, 0.92f, 0.98f), Ramp(-0.5f, 0.6f, normal.y));
    const Vector3 ambient = air * glm::mix(Vector3(0.22f, 0.28f, 0.44f), Vector3(1), open);
    // The ramp starts below zero, so light reaches slightly around the edge that faces away from
    // the sun.
    const float sun = Ramp(-0.10f, 0.95f, glm::dot(normal, Sun)) * 1.42f * glm::mix(0.75f, 1.0f, open);
    // Nothing where the surface faces the eye (normal.z is -1), growing to half the air colour
    // where it is seen edge-on.
    const float rim = std::pow(1 - std::max(-normal.z, 0.0f), 3.0f) * 0.5f * open;
    const float shine = std::pow(std::max(glm::dot(normal, glm::normalize(Sun - Math::Forward)), 0.0f), 40.0f) *
                        float(vertex.gloss) / 255 * 0.7f;
    Vector3 lit = albedo * (ambient * 0.47f * (0.72f + 0.62f * albedo) + Vector3(1.0f, 0.86f, 0.66f) * sun) +
                  (albedo * 0.7f + 0.1f) * air * rim + shine;
    // Compresses bright light: 1 becomes 1.1 / 1.3, about 0.85, and 2 becomes 1.5. Values may
    // still exceed 1, and Draw clamps them.
    lit = lit * (1.0f + lit * 0.1f) / (1.0f + lit * 0.3f);
    // Glow mixes with the painted colour as it is, not the squared one, so a full 255 shows
    // exactly that colour, unlit.
    return glm::mix(glm::sqrt(lit), color, float(vertex.glow) / 255);
}

/// The whole model, or only what is above `floor`.
std::vector<Point> Project(const Mesh& mesh, float floor, float room) {
    std::vector<Point> points;
    Bounds bounds;
    for (const MeshVertex& vertex : mesh.vertices) {
        points.push_back({glm::inverse(View) * vertex.position, Lit(vertex)});
        // Only vertices from the floor up shape the frame, but all are kept, because the triangle
        // indices count on their order.
        if (vertex.position.y >= floor) bounds.Include(points.back().place);
    }
    // One scale for both axes keeps the proportions; the larger extent decides it.
    const float scale = (1 - 2 * Margin) * room / std::max(bounds.Size().x, bounds.Size().y);
    for (Point& point : points) {
        const Vector3 place = (point.place - bounds.Center()) * scale;
        point.place = {room / 2 + place.x, room / 2 - place.y, place.z};
    }
    return points;
}

// Draws the triangles into a depth and a colour buffer of samples, then averages them into pixels
// with coverage as alpha.
Texture Draw(const ModelShape& shape, float floor, int size) {
    const int grid = size * Samples;
    const std::vector<Point> points = Project(shape.mesh, floor, float(grid));
    // Infinity also marks a sample that no triangle has touched, which the averaging below relies
    // on.
    std::vector<float> depth(grid * grid, Math::Infinity);
    std::vector<Vector3> colors(grid * grid);
    for (std::size_t i = 0; i + 2 < shape.mesh.indices.size(); i += 3) {
        const Point& a = points[shape.mesh.indices[i]];
        const Point& b = points[shape.mesh.indices[i + 1]];
        const Point& c = points[shape.mesh.indices[i + 2]];
        // Twice the signed area of the triangle from, to, (x, y). Dividing by the whole area
        // cancels the sign, so triangles of either winding are drawn.
        const auto cross = [](Vector3 from, Vector3 to, float x, float y) {
            return (to.x - from.x) * (y - from.y) - (to.y - from.y) * (x - from.x);
        };
        const float area = cross(a.place, b.place, c.place.x, c.place.y);
        // A triangle seen edge-on covers nothing and would make the divisions below fail.
        if (area == 0) continue;
        const auto [left, right] = std::minmax({a.place.x, b.place.x, c.place.x});
        const auto [top, bottom] = std::minmax({a.place.y, b.place.y, c.place.y});
        // Clamping to the grid cuts off what lies outside the frame, such as the body below a
        // portrait.
        for (int y = std::max(0, int(top)); y <= std::min(grid - 1, int(bottom)); ++y) {
            for (int x = std::max(0, int(left)); x <= std::min(grid - 1, int(right)); ++x) {
                const float px = float(x) + 0.5f, py = float(y) + 0.5f;
                // The weight of a: 1 at a itself and 0 along the side from b to c. The projection
                // is parallel, so these weights also hold for depth and colour.
                const float u = cross(b.place, c.place, px, py) / area;
                const float v = cross(c.place, a.place, px, py) / area;
                const float w = 1 - u - v;
                if (u < 0 || v < 0 || w < 0) continue;
                const float away = u * a.place.z + v * b.place.z + w * c.place.z;
                const std::size_t sample = std::size_t(y * grid + x);
                // The nearest surface wins; at equal depth the earlier triangle stays.
                if (away >= depth[sample]) continue;
                depth[sample] = away;
                colors[sample] = u * a.color + v * b.color + w * c.color;
            }
        }
    }

    Texture picture{.width = size, .height = size};
    for (int pixel = 0; pixel < size * size; ++pixel) {
        Vector3 sum{0};
        int covered = 0;
        for (int sample = 0; sample < Samples * Samples; ++sample) {
            // With a size of 256, pixel 257 is column 1, row 1, and its sample 6 lies at x = 4 +
            // 2, y = 4 + 1.
            const int x = pixel % size * Samples + sample % Samples, y = pixel / size * Samples + sample / Samples;
            if (depth[std::size_t(y * grid + x)] == Math::Infinity) continue;
            sum += glm::clamp(colors[std::size_t(y * grid + x)], 0.0f, 1.0f);
            ++covered;
        }
        // Dividing by the covered samples alone keeps edges from darkening; an untouched pixel
        // divides by 1 and stays zero.
        const Vector3 color = sum * 255.0f / float(std::max(covered, 1));
        // Four covered samples of 16 give an alpha of 63.75, which rounds to 64.
        for (const float part : {color.x, color.y, color.z, 255.0f * float(covered) / (Samples * Samples)}) {
            picture.pixels.push_back(std::uint8_t(part + 0.5f));
        }
    }
    return picture;
}

// Finds icons by searching the text of the content files. The set merges repeated names and sorts
// them.
std::set<std::string> NamedIcons() {
    static const std::regex icon("Icons/[A-Za-z/]+");
    std::set<std::string> icons;
    for (const std::string& path : Content::FilesIn("")) {
        const std::string text = ContentFiles::Text(path).ToText();
        for (std::sregex_iterator found(text.begin(), text.end(), icon), end; found != end; ++found) {
            icons.insert(found->str());
        }
    }
    return icons;
}

}    // namespace

int main() {
    World world({.dataFolder = std::filesystem::temp_directory_path() / "tidewright-icons"});
    const std::string portraits = "Icons/Portraits/";
    for (const std::string& icon : NamedIcons()) {
        // The path is relative, so the tool must run from the folder that holds Content.
        const std::string file = "Content/" + icon + ".png";
        if (std::filesystem::exists(file)) continue;
        const bool isPortrait = icon.starts_with(portraits);
        // "Icons/Portraits/Kit" becomes "Models/Kit", while "Icons/Map/North" loses only "Icons/"
        // and becomes "Models/Map/North".
        const std::string model = "Models/" + icon.substr(isPortrait ? portraits.size() : std::string("Icons/").size());
        const auto shape = ModelShapes::Load(model);
        // A portrait is framed from slightly below the head joint's rest height; the huge negative
        // floor lets every vertex count.
        const float floor =
            isPortrait ? shape->joints.at(std::size_t(shape->JointIndex("head"))).rest.y - 0.12f : -1e9f;
        // Icon names may contain further slashes, so the folders in between must exist before
        // saving.
        std::filesystem::create_directories(std::filesystem::path(file).parent_path());
        Images::Save(Draw(*shape, floor, icon.starts_with("Icons/Map/") ? LargeSize : Size), file);
        std::printf("%s\n", file.c_str());
    }
}
