/*
 * Reads model files into a ModelPlan. The constructor of ModelReader follows "is" back to the
 * first file and reads settings, colours and joints from there forwards, so later files override
 * earlier ones. ReadParts comes after that, since parts look up joints and colours by name. A part
 * with "use" starts another ModelReader in the middle of this, which adds to the same plan. Errors
 * gain the place and the file on their way out, and ReadOrStandIn turns them into a log entry and
 * a plain ball.
 */
#include "Engine/Graphics/Models/ModelFile.h"

#include <algorithm>
#include <glm/ext/matrix_transform.hpp>
#include <glm/glm.hpp>

#include "Engine/Core/Log.h"
#include "Engine/Graphics/Models/PartText.h"
#include "Engine/Graphics/Noise.h"
#include "Engine/Scene/Content.h"
#include "Engine/Scene/ContentFiles.h"

namespace {

// The values here hold where no file of the chain says otherwise.
struct ModelText : Record {
    std::string is;
    Data colors, joints, parts;
    float edge = 0.15f, reach = 0.5f, shade = 1, wear = 0.35f, worn = 0.13f;
    bool ground = true;
    FIELDS(Record, is, colors, joints, parts, edge, reach, shade, wear, worn, ground)
};

// The place is relative to the joint named by "in"; an empty name means the root.
struct JointText : Record {
    std::string in;
    Vector3 at{0};
    bool sides = false;    // one on the right and its mirror image on the left
    FIELDS(Record, in, at, sides)
};

template <class Text>
void ReadText(Text& text, const Data& data) {
    ReadFields(&text, FieldsOf(text), data, References::None(), true);
}

const Matrix4 MirrorImage = glm::scale(Matrix4(1), Vector3(-1, 1, 1));

class ModelReader {
public:
    ModelReader(ModelPlan& plan, const ModelReader* user, const std::string& path, const ModelColors& colors)
        : _plan(plan), _user(user), _path(path), _ownColors(colors) {
        // Follows the readers that are at work right now, so a circle of "use" ends with an error
        // and not in endless recursion.
        for (const ModelReader* reader = user; reader; reader = reader->_user) {
            if (reader->_path == path) throw DataError("\"" + path + "\" uses itself");
        }
        // Each file goes in front of the one that named it, and its own "is" leads on to the next.
        // An empty name ends the chain.
        for (std::string file = path; !file.empty(); file = _layers.front().text.is) {
            if (std::any_of(_layers.begin(), _layers.end(), [&](const Layer& layer) { return layer.file == file; })) {
                throw ContentError(path + ": begins as itself, through \"" + file + "\"");
            }
            const Data& data = ContentFiles::Text(file);
            // A used model has the same plan, so its text lands in the source too.
            plan.source += file + data.ToText();
            // Only the address of the text is kept, so the text has to stay in place while the
            // reader lives.
            _layers.insert(_layers.begin(), {file, {}, &data});
            InFile(file, [&] { ReadText(_layers.front().text, data); });
        }
        for (const Layer& layer : _layers) InFile(layer.file, [&] { ReadHead(layer); });
    }

    const ModelText& Head() const { return _head; }
    const std::vector<ModelJoint>& Joints() const { return _joints; }

    /// `joint` is what the whole model hangs on, if it is used by another.
    void ReadParts(const Matrix4& place, std::optional<int> joint, int mostParts = ModelShape::AllParts) {
        // Parts add up over the files and do not replace each other. The limit runs on as well:
        // with mostParts 7 and 5 entries in the first file, the next one gives 2. It counts
        // entries, so a whole ring is one.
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
            // Taken name by name, so a file can change one colour and keep the others it begins
            // with.
            for (const auto& [name, color] : layer.text.colors.Fields()) _colors[name] = color;
        }
        if (!layer.text.joints.IsNull()) {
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
        // An empty name is the root. The test for more than 0 below keeps the root from being
        // found in any other way.
        if (name.empty()) return {0};
        if (const int joint = JointIndex(name); joint > 0) return {joint};
        const int right = JointIndex(name + ".R"), left = JointIndex(name + ".L");
        // Right comes first; AddJoints and ReadPart both take the second one as the mirrored side.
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
            // With two parents, right hangs on right and left on left. With one parent both sides
            // hang on it, and a joint without sides takes the first.
            joint.parent = parents[std::min(side, parents.size() - 1)];
            joint.at = text.at * Vector3(side ? -1 : 1, 1, 1);
            // Places add up from the root: a parent resting at (0, 1, 0) and an own place of (0,
            // 0.4, 0) give (0, 1.4, 0). The parent must have been read before.
            joint.rest = _joints[std::size_t(joint.parent)].rest + joint.at;
            // A joint that an earlier file made is replaced where it stands, because children and
            // parts refer to joints by index.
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
        // Names can lead to names, and two that lead to each other would go on without end.
        if (depth > 16) throw DataError("a colour that is made of itself: " + data.Describe());
        if (const Data::List* mix = data.AsList()) {
            if (mix->size() != 3) throw DataError::Expected("a mix such as [\"Leaf\", 0.2, \"Sun\"]", data);
            // The number is the share of the second colour: 0.2 means 80 percent of the first and
            // 20 of the second.
            return glm::mix(ReadColor((*mix)[0], depth + 1), ReadColor((*mix)[2], depth + 1),
                            float((*mix)[1].Number()));
        }
        const std::string& text = data.Text();
        // Colours of the order go before those of the model, and these before the palette. One
        // that is set to its own name is passed over, so that it falls through to the model and
        // not back to itself.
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
        // Set before reading, so that an edge in the part itself wins over that of the model.
        text.edge = _head.edge;
        ReadText(text, data);
        ModelPart part;
        // With "use" there is no shape of its own, and Put reads the other model instead.
        if (text.use.empty()) part = Shape(text);
        if (text.ring < 1 || text.ring > 100) throw DataError("ring: expected 1 to 100");

        const std::vector<int> joints = FindJoints(text.on);
        for (std::size_t side = 0; side < joints.size(); ++side) {
            const ModelJoint& joint = _joints[std::size_t(joints[side])];
            for (int step = 0; step < text.ring; ++step) {
                for (int image = 0; image <= int(text.mirror); ++image) {
                    Matrix4 place = glm::translate(base, joint.rest);
                    if (side == 1) place = place * MirrorImage;
                    if (text.ring > 1) {
                        // A ring of 4 with "from" 10 stands at 10, 100, 190 and 280 degrees.
                        const float turn = 360 * float(step) / float(text.ring) + text.from;
                        place = place * glm::mat4_cast(Math::FromEuler({0, turn, 0}));
                    }
                    // Applied on the inner side of the turn, so each step of a ring is mirrored
                    // within its own frame and not across the whole model.
                    if (image) place = place * MirrorImage;
                    // In a used model all parts move with the joint it hangs on; its own joints
                    // only say where they are.
                    Put(text, part, place, outerJoint.value_or(joints[side]), step);
                }
            }
        }
    }

    void Put(const PartText& text, const ModelPart& part, Matrix4 place, int joint, int step) {
        Vector3 at = text.at, turn = text.turn;
        float size = 1;
        if (text.vary > 0) {    // a little out of line, always the same way
            // The seed comes from the number of parts so far, so the same file gives the same
            // result each time. The 7 leaves room for the seven chances of one part. With vary
            // 0.1, a chance of 0.5 shifts x by 0.05 and turns by 3 degrees about x.
            const auto chance = [seed = std::uint32_t(_plan.parts.size() * 7 + std::size_t(step))](std::uint32_t i) {
                return Noise::Hash(seed + i) - 0.5f;
            };
            at += text.vary * Vector3(chance(0), chance(1) * 0.4f, chance(2));
            turn += text.vary * 60 * Vector3(chance(3), chance(4) * 3, chance(5));
            size += text.vary * chance(6);
        }
        place = glm::translate(place, at) * glm::mat4_cast(Math::FromEuler(turn));
        if (!text.use.empty()) {
            // The colours of the order are handed on, so they reach used models at any depth. The
            // colours of this model are not.
            ModelReader used(_plan, this, text.use, _ownColors);
            // Here the size goes into the matrix, and the last lines of Put take it out again for
            // each part. For a shape of its own, Shape has put it into the scale already.
            used.ReadParts(glm::scale(place, Vector3(text.size)), joint);
            return;
        }
        ModelPart& put = _plan.parts.emplace_back(part);
        put.joint = joint;
        // Sizes are the same along all axes and mirroring keeps lengths, so one column tells the
        // scale.
        const float scale = glm::length(Vector3(place[0]));
        // The place keeps only turn, shift and mirroring, so distances measured in it are true
        // lengths. The size moves to the solid: 0.5 in a model used at size 2 becomes 1.
        put.solid.place = glm::scale(place, Vector3(1 / scale));
        put.solid.unplace = glm::inverse(put.solid.place);
        put.solid.scale *= scale * size;
        put.melt *= scale;
        put.lumps *= scale;
        // Triangles grow with the part, so a bigger copy does not cost more of them.
        put.edge *= scale;
    }

    ModelPart Shape(const PartText& text) const {
        ModelPart part;
        part.edge = text.edge;
        // The number of grid points grows with the cube of a smaller edge.
        if (part.edge < 0.01f) throw DataError("edge: expected at least 0.01");
        // Gives a whole new solid, so it has to come before the fields that are set on it.
        part.solid = ReadSolid(text);
        part.solid.taper = text.taper;
        part.solid.bend = glm::radians(text.bend);
        part.solid.isHalf = text.half;
        part.solid.scale = text.scale * text.size;
        if (std::min({part.solid.scale.x, part.solid.scale.y, part.solid.scale.z}) <= 0) {
            throw DataError("scale: expected more than 0");
        }

        Within("color", [&] { part.color = ReadColor(text.color); });
        // An equal colour at the top tells LooksAt that there is nothing to mix.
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
        // Only the common skin of melted parts is shaped by lumps; on another part they would go
        // unseen without a word.
        if (part.melt <= 0 && part.lumps.x > 0) throw DataError("lumps want \"melt\"");
        return part;
    }

    ModelPlan& _plan;
    // A chain of readers on the stack; each lives until the one it started is done.
    const ModelReader* _user;
    std::string _path;
    const ModelColors& _ownColors;
    std::vector<Layer> _layers;    // what it begins as comes first
    ModelText _head;
    std::map<std::string, Data> _colors;
    // The root is there from the start, as index 0.
    std::vector<ModelJoint> _joints{{}};
};

}    // namespace

ModelPlan ModelPlan::Read(const ModelOrder& order) {
    ModelPlan plan;
    ModelReader reader(plan, nullptr, order.path, order.colors);
    // The joints are complete once the constructor is through; reading parts does not add any.
    plan.joints = reader.Joints();
    plan.reach = reader.Head().reach;
    plan.shade = reader.Head().shade;
    plan.wear = reader.Head().wear;
    plan.worn = reader.Head().worn;
    plan.standsOnGround = reader.Head().ground;
    reader.ReadParts(Matrix4(1), {}, order.mostParts);
    if (plan.parts.empty()) throw ContentError(order.path + ": expected \"parts\"");

    // These colours and the palette change the look without changing a model's text, so they are
    // added to the source.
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
    // Starts afresh, since nothing of the failed plan can be relied on. The one joint gives
    // callers the root they expect.
    ModelPlan plan;
    plan.joints = {{}};
    plan.source = "stand-in";
    ModelPart& ball = plan.parts.emplace_back();
    ball.solid.kind = Solid::Kind::Ball;
    ball.solid.place = glm::translate(Matrix4(1), Vector3(0, 0.5f, 0));
    // Has to be the inverse of the place, as Put does it for parts that are read.
    ball.solid.unplace = glm::inverse(ball.solid.place);
    ball.color = ball.topColor = {1, 0.24f, 0.78f};
    ball.glow = 0.5f;
    return plan;
}
