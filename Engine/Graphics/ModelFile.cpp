/*
 * Turns the text of a model into a ModelPlan: joints, a flat list of placed parts, and the source
 * text they came from. A ModelReader first follows `is` from file to file, then merges values,
 * colours and joints from the base upwards, and places parts last, because they need the finished
 * joints and colours. A part with `use` starts another reader that adds to the same plan. Errors
 * collect their place on the way up; ReadOrStandIn logs them and gives a glowing ball instead.
 */
#include "Engine/Graphics/ModelFile.h"

#include <algorithm>
#include <cmath>
#include <glm/ext/matrix_transform.hpp>
#include <glm/glm.hpp>

#include "Engine/Core/Log.h"
#include "Engine/Graphics/Noise.h"
#include "Engine/Scene/Content.h"
#include "Engine/Scene/ContentFiles.h"

namespace {

// The values here hold when no file in the chain of `is` mentions them.
struct ModelText : Record {
    std::string is;
    Data colors, joints, parts;
    float edge = 0.15f, reach = 0.5f, shade = 1, wear = 0.35f, worn = 0.13f;
    bool ground = true;
    FIELDS(Record, is, colors, joints, parts, edge, reach, shade, wear, worn, ground)
};

struct JointText : Record {
    std::string in;
    Vector3 at{0};
    bool sides = false;    // one on the right and its mirror image on the left
    FIELDS(Record, in, at, sides)
};

struct PartText : Record {
    // One of these says what it is.
    Data ball, box, capsule, cone, lathe, extrude;
    std::string use;    // another model

    Vector3 at{0}, turn{0}, scale{1};
    // Below 0, `round` and `corner` mean "not given", and the shape derives its own; 0 is a real
    // value. ReadPart replaces this `edge` with the model's before it reads the part.
    float size = 1, taper = 1, bend = 0, round = -1, corner = -1, depth = 0.2f, edge = 0;
    bool open = false;    // a lathed ring: its outline is closed, and not on the axis
    bool half = false;    // cut off at its axis, towards +x
    bool mirror = false;
    int ring = 1;
    float from = 0, vary = 0;
    std::string on;

    // Without `top` the part has one colour from foot to top.
    Data color = "Cream", top, stripes;
    float sway = 0, glow = 0, gloss = 0, melt = 0, blend = 0.02f;
    int group = 0;
    Vector2 lumps{0};
    FIELDS(Record, ball, box, capsule, cone, lathe, extrude, use, at, turn, scale, size, taper, bend, round, corner, depth,
           edge, open, half, mirror, ring, from, vary, on, color, top, stripes, sway, glow, gloss, melt, blend, group, lumps)
};

// Fields that the data leaves out keep what they hold, which both the defaults and the layers of
// ReadHead build on.
template <class Text>
void ReadText(Text& text, const Data& data) {
    ReadFields(&text, FieldsOf(text), data, References::None(), true);
}

template <class T>
T As(const Data& data) {
    T value{};
    FieldOf<T>::Read(value, data, References::None());
    return value;
}

/// Errors of `read` say where they were found.
template <class Function>
void Within(const std::string& place, Function&& read) {
    try {
        read();
    } catch (const DataError& error) {
        // The innermost place is added first: a bad colour passes "color", then "parts[2]", and
        // InFile puts the file in front.
        throw error.In(place);
    }
}

const Matrix4 MirrorImage = glm::scale(Matrix4(1), Vector3(-1, 1, 1));

// Reads one model. The plan and the colours are held by reference and must outlive the reader;
// `_user` links to the reader whose part uses this model.
class ModelReader {
public:
    ModelReader(ModelPlan& plan, const ModelReader* user, const std::string& path, const ModelColors& colors)
        : _plan(plan), _user(user), _path(path), _ownColors(colors) {
        // Walks up through the users, since a model that is used again inside itself would never
        // end.
        for (const ModelReader* reader = user; reader; reader = reader->_user) {
            if (reader->_path == path) throw DataError("\"" + path + "\" uses itself");
        }
        // Each file goes to the front, so the loop finds the next `is` there and the base ends up
        // first: a "Hero" that is a "Person" gives Person, Hero. An empty `is` ends the chain.
        for (std::string file = path; !file.empty(); file = _layers.front().text.is) {
            if (std::any_of(_layers.begin(), _layers.end(), [&](const Layer& layer) { return layer.file == file; })) {
                throw ContentError(path + ": begins as itself, through \"" + file + "\"");
            }
            const Data& data = ContentFiles::Text(file);
            // Used models add their text as well, because they share the plan.
            plan.source += file + data.ToText();
            _layers.insert(_layers.begin(), {file, {}, &data});
            InFile(file, [&] { ReadText(_layers.front().text, data); });
        }
        // A second pass, because the base must be read before what changes it, but is found last.
        for (const Layer& layer : _layers) InFile(layer.file, [&] { ReadHead(layer); });
    }

    const ModelText& Head() const { return _head; }
    const std::vector<ModelJoint>& Joints() const { return _joints; }

    /// `joint` is what the whole model hangs on, if it is used by another.
    void ReadParts(const Matrix4& place, std::optional<int> joint, int mostParts = ModelShape::AllParts) {
        // Parts of the base come first and those of later layers are added, not exchanged.
        // `mostParts` counts entries of the lists across all layers, so a ring of 6 is one; with 3
        // allowed and 2 in the base, the next layer gives one more.
        for (const Layer& layer : _layers) {
            if (layer.text.parts.IsNull()) continue;
            InFile(layer.file, [&] {
                const Data::List& parts = layer.text.parts.Items();
                for (std::size_t i = 0; i < parts.size() && mostParts > 0; ++i, --mostParts) {
                    Within("parts[" + std::to_string(i) + "]", [&] { ReadPart(parts[i], place, joint); });
                }
            });
        }
    }

private:
    struct Layer {
        std::string file;
        ModelText text;
        const Data* data;
    };

    template <class Function>
    static void InFile(const std::string& file, Function&& read) {
        try {
            read();
        } catch (const DataError& error) {
            throw ContentError(file + ": " + error.what());
        }
    }

    void ReadHead(const Layer& layer) {
        ReadText(_head, *layer.data);    // what this layer does not mention stays as it was
        if (!layer.text.colors.IsNull()) {
            // Merged by name: a later layer replaces single colours and keeps the others.
            for (const auto& [name, color] : layer.text.colors.Fields()) _colors[name] = color;
        }
        if (!layer.text.joints.IsNull()) {
            // The parent of a joint must already be in the list, from an earlier layer or earlier
            // among these fields, or FindJoints throws.
            for (const auto& [name, data] : layer.text.joints.Fields()) {
                Within("joints." + name, [&, &name = name, &data = data] { AddJoints(name, data); });
            }
        }
    }

    // Joints.

    int JointIndex(const std::string& name) const {
        for (std::size_t i = 0; i < _joints.size(); ++i) {
            if (_joints[i].name == name) return int(i);
        }
        return -1;
    }

    /// The joint of this name, or the two of both sides.
    std::vector<int> FindJoints(const std::string& name) const {
        // No name means the root, which has index 0 and no name of its own.
        if (name.empty()) return {0};
        if (const int joint = JointIndex(name); joint > 0) return {joint};
        // Right comes before left; AddJoints and ReadPart take the second entry for the mirrored
        // side.
        const int right = JointIndex(name + ".R"), left = JointIndex(name + ".L");
        if (right >= 0 && left >= 0) return {right, left};
        std::string known;
        for (std::size_t i = 1; i < _joints.size(); ++i) known += (i > 1 ? ", " : "") + _joints[i].name;
        throw DataError("there is no joint \"" + name + "\"; there are: " + (known.empty() ? "none" : known));
    }

    void AddJoints(const std::string& name, const Data& data) {
        JointText text;
        ReadText(text, data);
        const std::vector<int> parents = FindJoints(text.in);
        for (std::size_t side = 0; side < (text.sides ? 2 : 1); ++side) {
            ModelJoint joint;
            joint.name = name + (!text.sides ? "" : side ? ".L" : ".R");
            // With a paired parent, left hangs on left. With a single one, min(1, 0) hangs both
            // sides on it.
            joint.parent = parents[std::min(side, parents.size() - 1)];
            // Right is +x: an `at` of (0.2, 1, 0) puts the left joint at (-0.2, 1, 0).
            joint.at = text.at * Vector3(side ? -1 : 1, 1, 1);
            // The place in the model at rest is a plain sum, as joints are not turned there.
            joint.rest = _joints[std::size_t(joint.parent)].rest + joint.at;
            // A joint known from an earlier layer is replaced where it stands, so indices that
            // others hold as their parent stay right.
            if (const int known = JointIndex(joint.name); known >= 0) {
                _joints[std::size_t(known)] = joint;
            } else {
                _joints.push_back(joint);
            }
        }
    }

    // Colours.

    /// A name of the model or the palette, "#RRGGBB", or a mix: ["Leaf", 0.2, "Sun"].
    Vector3 ReadColor(const Data& data, int depth = 0) const {
        // Names can lead to names, so two colours that name each other would go round for ever
        // without this limit.
        if (depth > 16) throw DataError("a colour that is made of itself: " + data.Describe());
        if (const Data::List* mix = data.AsList()) {
            if (mix->size() != 3) throw DataError::Expected("a mix such as [\"Leaf\", 0.2, \"Sun\"]", data);
            // The number is the share of the second colour: ["Leaf", 0.2, "Sun"] is 0.8 Leaf and
            // 0.2 Sun.
            return glm::mix(ReadColor((*mix)[0], depth + 1), ReadColor((*mix)[2], depth + 1), float((*mix)[1].Number()));
        }
        const std::string& text = data.Text();
        // Colours of the order win over those of the model, and those over the palette. One that
        // is exchanged for itself is passed over, so that it reaches the model's own meaning
        // instead of going round.
        if (const auto changed = _ownColors.find(text); changed != _ownColors.end() && changed->second != text) {
            return ReadColor(changed->second, depth + 1);
        }
        if (const auto own = _colors.find(text); own != _colors.end()) return ReadColor(own->second, depth + 1);
        const auto color = Color::FromText(text);
        if (!color) throw DataError::Expected("a colour (\"#RRGGBB\", a name of the palette or of this model)", data);
        return {color->r, color->g, color->b};
    }

    // Parts.

    void ReadPart(const Data& data, const Matrix4& base, std::optional<int> outerJoint) {
        PartText text;
        // Taken from the merged head, so parts of a base also follow the `edge` of the model that
        // builds on it.
        text.edge = _head.edge;
        ReadText(text, data);
        ModelPart part;
        // Made once for all copies. A part with `use` needs no shape, as Put returns before it
        // would take one.
        if (text.use.empty()) part = Shape(text);
        if (text.ring < 1 || text.ring > 100) throw DataError("ring: expected 1 to 100");

        const std::vector<int> joints = FindJoints(text.on);
        // One entry can become many parts: a ring of 5 with `mirror` on a paired joint gives 2 * 5
        // * 2 = 20.
        for (std::size_t side = 0; side < joints.size(); ++side) {
            const ModelJoint& joint = _joints[std::size_t(joints[side])];
            for (int step = 0; step < text.ring; ++step) {
                for (int image = 0; image <= int(text.mirror); ++image) {
                    // Steps multiplied on the right act within those before them. The ring
                    // therefore turns about the y axis of the joint, and Put's `at` comes after it
                    // as the distance from that axis.
                    Matrix4 place = glm::translate(base, joint.rest);
                    if (side == 1) place = place * MirrorImage;
                    if (text.ring > 1) {
                        // A ring of 4 stands at 0, 90, 180 and 270 degrees, all shifted by `from`.
                        const float turn = 360 * float(step) / float(text.ring) + text.from;
                        place = place * glm::mat4_cast(Math::FromEuler({0, turn, 0}));
                    }
                    if (image) place = place * MirrorImage;
                    // Parts of a used model hang on the joint of its user; its own joints serve
                    // only to place them.
                    Put(text, part, place, outerJoint.value_or(joints[side]), step);
                }
            }
        }
    }

    void Put(const PartText& text, const ModelPart& part, Matrix4 place, int joint, int step) {
        Vector3 at = text.at, turn = text.turn;
        float size = 1;
        if (text.vary > 0) {    // a little out of line, always the same way
            // The seed comes from the number of parts so far and the step in the ring, so the same
            // files give the same places again. A part put in earlier changes the variation of
            // those after it.
            const auto chance = [seed = std::uint32_t(_plan.parts.size() * 7 + std::size_t(step))](std::uint32_t i) {
                return Noise::Hash(seed + i) - 0.5f;
            };
            at += text.vary * Vector3(chance(0), chance(1) * 0.4f, chance(2));
            turn += text.vary * 60 * Vector3(chance(3), chance(4) * 3, chance(5));
            size += text.vary * chance(6);
        }
        place = glm::translate(place, at) * glm::mat4_cast(Math::FromEuler(turn));
        if (!text.use.empty()) {
            // The colours of the order reach into the used model; the colours that the user
            // defines for itself do not.
            ModelReader used(_plan, this, text.use, _ownColors);
            // One factor for all axes, because the scale is later measured along x alone.
            used.ReadParts(glm::scale(place, Vector3(text.size)), joint);
            return;
        }
        ModelPart& put = _plan.parts.emplace_back(part);
        put.joint = joint;
        // Turning and mirroring keep the length of an axis, so this is the product of the sizes of
        // all users: 2 within 1.5 gives 3.
        const float scale = glm::length(Vector3(place[0]));
        // Takes the scale out of the matrix, which then only moves, turns and mirrors, and hands
        // it to the solid and the measures below.
        put.solid.place = glm::scale(place, Vector3(1 / scale));
        put.solid.unplace = glm::inverse(put.solid.place);
        put.solid.scale *= scale * size;
        put.melt *= scale;
        put.lumps *= scale;
        put.edge *= scale;
        // Comes last, because it is given the scaled edge.
        put.solid.Enclose(put.edge);
    }

    ModelPart Shape(const PartText& text) const {
        ModelPart part;
        part.edge = text.edge;
        // Checked before Body, where Capsule divides by it.
        if (part.edge < 0.01f) throw DataError("edge: expected at least 0.01");
        part.solid = Body(text);
        part.solid.taper = text.taper;
        part.solid.bend = glm::radians(text.bend);
        part.solid.isHalf = text.half;
        part.solid.scale = text.scale * text.size;
        // Tests the product, so a `size` of 0 is caught as well.
        if (std::min({part.solid.scale.x, part.solid.scale.y, part.solid.scale.z}) <= 0) {
            throw DataError("scale: expected more than 0");
        }

        Within("color", [&] { part.color = ReadColor(text.color); });
        part.topColor = part.color;
        if (!text.top.IsNull()) Within("top", [&] { part.topColor = ReadColor(text.top); });
        if (!text.stripes.IsNull()) {
            Within("stripes", [&] {
                if (text.stripes.Items().size() != 2) throw DataError::Expected("a colour and a number", text.stripes);
                part.stripeColor = ReadColor(text.stripes.Items()[0]);
                part.stripes = int(ReadWhole(text.stripes.Items()[1], 2, 40));
            });
        }
        part.sway = text.sway;
        part.glow = text.glow;
        part.gloss = text.gloss;
        part.melt = text.melt;
        part.group = text.group;
        part.lumps = text.lumps;
        part.blend = text.blend;
        if (part.melt <= 0 && part.lumps.x > 0) throw DataError("lumps want \"melt\"");
        return part;
    }

    // Takes the one shape that the part names; none or two are errors. A new shape needs a field
    // in PartText, listed in its FIELDS, and a row here.
    static Solid Body(const PartText& text) {
        static constexpr struct {
            const char* name;
            Data PartText::*data;
            Solid (*make)(const PartText&, const Data&);
        } Kinds[] = {{"ball", &PartText::ball, Ball},          {"box", &PartText::box, Box},
                     {"capsule", &PartText::capsule, Capsule}, {"cone", &PartText::cone, Cone},
                     {"lathe", &PartText::lathe, Lathe},       {"extrude", &PartText::extrude, Extrude}};
        std::optional<Solid> solid;
        for (const auto& kind : Kinds) {
            const Data& data = text.*kind.data;
            if (data.IsNull()) continue;
            if (solid) throw DataError(std::string("one shape a part, and \"") + kind.name + "\" is the second");
            Within(kind.name, [&] { solid = kind.make(text, data); });
        }
        if (!solid) throw DataError("expected a shape: ball, box, capsule, cone, lathe, extrude or use");
        return *solid;
    }

    static Vector3 Sizes(const Data& data) {
        const auto sizes = As<Vector3>(data);
        if (std::min({sizes.x, sizes.y, sizes.z}) <= 0) throw DataError::Expected("sizes above 0", data);
        return sizes;
    }

    // The numbers are radii, while those of Box are whole sizes: [1, 1, 1] makes a ball 2 high and
    // a box 1 high.
    static Solid Ball(const PartText&, const Data& data) {
        Solid solid{.kind = Solid::Kind::Ball, .half = Sizes(data)};
        solid.foot = -solid.half.y;
        solid.top = solid.half.y;
        return solid;
    }

    static Solid Box(const PartText& text, const Data& data) {
        Solid solid{.kind = Solid::Kind::Box, .half = Sizes(data) * 0.5f};
        const float thinnest = std::min({solid.half.x, solid.half.y, solid.half.z});
        // Not more than half the thinnest side. A box of [1, 2, 0.5] has the halves 0.5, 1 and
        // 0.25, and so a default of 0.1.
        solid.round = std::min(text.round < 0 ? thinnest * 0.4f : text.round, thinnest);
        solid.foot = -solid.half.y;
        solid.top = solid.half.y;
        return solid;
    }

    static Solid Turned(std::vector<Vector2> outline) {
        Solid solid{.kind = Solid::Kind::Lathe, .outline = std::move(outline)};
        FindHeight(solid);
        return solid;
    }
    // The outline must not be empty, since both ends of the range are read. The callers ensure it
    // by asking for points first or making their own.
    static void FindHeight(Solid& solid) {
        const auto [low, high] = std::minmax_element(solid.outline.begin(), solid.outline.end(),
                                                     [](Vector2 a, Vector2 b) { return a.y < b.y; });
        solid.foot = low->y;
        solid.top = high->y;
        if (solid.top - solid.foot < 1e-4f) throw DataError("expected an outline with some height");
    }

    /// Two balls and what lies between them.
    static Solid Capsule(const PartText& text, const Data& data) {
        // The radius of the lower ball, that of the upper one, and the distance of their centres.
        const auto [low, high, between] = As<std::array<float, 3>>(data);
        if (low <= 0 || high <= 0 || between <= 0) throw DataError::Expected("sizes above 0", data);
        // The angle at which a straight side touches both circles: radii 0.3 and 0.1 at a distance
        // of 0.4 give asin(0.5), 30 degrees. The clamp covers a ball that lies within the other,
        // where asin would have no answer.
        const float meeting = std::asin(glm::clamp((low - high) / between, -1.0f, 1.0f));
        std::vector<Vector2> outline;
        const auto arc = [&](float radius, float height, float from, float to) {
            // Bigger arcs and finer edges get more steps, from 2 to 6: radius 0.3 with edge 0.15
            // gives 2.4, so 3 steps and 4 points.
            const int steps = std::clamp(int(std::ceil(radius * 1.2f / text.edge)), 2, 6);
            for (int i = 0; i <= steps; ++i) {
                const float angle = glm::mix(from, to, float(i) / float(steps));
                outline.emplace_back(radius * std::cos(angle), height + radius * std::sin(angle));
            }
        };
        arc(low, 0, -Math::Pi / 2, meeting);
        arc(high, between, meeting, Math::Pi / 2);
        // The cosine of a right angle is not quite 0 in floats; the poles must lie on the axis.
        outline.front().x = outline.back().x = 0;
        return Turned(std::move(outline));
    }

    static Solid Cone(const PartText& text, const Data& data) {
        const auto [low, high, height] = As<std::array<float, 3>>(data);
        if (low < 0 || high < 0 || height <= 0) throw DataError::Expected("sizes above 0", data);
        std::vector<Vector2> outline{{0, 0}, {low, 0}, {high, height}, {0, height}};
        // A radius near 0 is a tip: its corner would fall onto the point on the axis, so it is
        // left out.
        if (high < 1e-3f) outline = {{0, 0}, {low, 0}, {0, height}};
        if (low < 1e-3f) outline = {{0, 0}, {high, height}, {0, height}};
        // Radii 0.3 and 0.2 with height 1 give min(0.12, 0.2) = 0.12. Half the height is the
        // limit, also for a given `round`.
        const float round = text.round < 0 ? std::min(std::max(low, high) * 0.4f, height * 0.2f) : text.round;
        return Turned(RoundCorners(outline, std::min(round, height * 0.5f), false, text.edge));
    }

    static std::vector<Vector2> Points(const Data& data) {
        auto points = As<std::vector<Vector2>>(data);
        if (points.size() < 2) throw DataError::Expected("at least two points", data);
        return points;
    }

    static Solid Lathe(const PartText& text, const Data& data) {
        std::vector<Vector2> outline = Points(data);
        if (text.open) {
            outline.push_back(outline.front());
        } else {
            // Ends away from the axis are joined to it at their own height, which closes foot and
            // top: (0.3, 0), (0.2, 1) gets (0, 0) in front and (0, 1) behind.
            if (outline.front().x > 1e-4f) outline.insert(outline.begin(), {0, outline.front().y});
            if (outline.back().x > 1e-4f) outline.emplace_back(0, outline.back().y);
        }
        return Turned(RoundCorners(outline, text.round < 0 ? 0.05f : text.round, false, text.edge));
    }

    static Solid Extrude(const PartText& text, const Data& data) {
        const std::vector<Vector2> corners = Points(data);
        if (corners.size() < 3) throw DataError::Expected("at least three points", data);
        Solid solid{.kind = Solid::Kind::Extrude, .depth = text.depth};
        // Stays just below half the depth. A depth of 0.2 gives a `round` of 0.05, and from it a
        // `corner` of 0.075.
        solid.round = std::min(text.round < 0 ? text.depth * 0.25f : text.round, text.depth * 0.499f);
        solid.outline = RoundCorners(corners, text.corner < 0 ? solid.round * 1.5f : text.corner, true, text.edge);
        FindHeight(solid);
        return solid;
    }

    ModelPlan& _plan;
    const ModelReader* _user;
    std::string _path;
    const ModelColors& _ownColors;
    std::vector<Layer> _layers;    // what it begins as comes first
    ModelText _head;
    std::map<std::string, Data> _colors;
    // Starts with the root, so index 0 exists before a joint or part asks for it.
    std::vector<ModelJoint> _joints{{}};
};

}    // namespace

ModelPlan ModelPlan::Read(const ModelOrder& order) {
    ModelPlan plan;
    ModelReader reader(plan, nullptr, order.path, order.colors);
    // Just the joints of the ordered model; those of used models never enter the plan.
    plan.joints = reader.Joints();
    plan.reach = reader.Head().reach;
    plan.shade = reader.Head().shade;
    plan.wear = reader.Head().wear;
    plan.worn = reader.Head().worn;
    plan.standsOnGround = reader.Head().ground;
    reader.ReadParts(Matrix4(1), {}, order.mostParts);
    if (plan.parts.empty()) throw ContentError(order.path + ": expected \"parts\"");

    // Exchanged colours and the palette change the result without a change in the model's files,
    // so they belong to the source too.
    for (const auto& [name, color] : order.colors) plan.source += name + "=" + color + ";";
    if (Content::Exists("Palette")) plan.source += ContentFiles::Text("Palette").ToText();
    return plan;
}

ModelPlan ModelPlan::ReadOrStandIn(const ModelOrder& order) {
    try {
        return Read(order);
    } catch (const std::exception& error) {
        Log::Error("The model " + order.path + " cannot be shown: " + error.what());
    }
    // Made without content or palette, so that it works when those are what failed.
    ModelPlan plan;
    plan.joints = {{}};
    plan.source = "stand-in";
    ModelPart& ball = plan.parts.emplace_back();
    ball.solid.kind = Solid::Kind::Ball;
    ball.solid.place = glm::translate(Matrix4(1), Vector3(0, 0.5f, 0));
    ball.solid.unplace = glm::inverse(ball.solid.place);
    // After place and unplace, in the same order as in Put.
    ball.solid.Enclose(ball.edge);
    ball.color = ball.topColor = {1, 0.24f, 0.78f};
    ball.glow = 0.5f;
    return plan;
}
