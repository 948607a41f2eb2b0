/*
 * Turns model orders into shared shapes, held in a map under a name made from the order. Load
 * bakes or fetches one shape on the spot. Prepare reads the plans on the calling thread, lets
 * several threads run the jobs, and fills the map once they are done, so the helpers themselves
 * never touch the map.
 */
#include "Engine/Graphics/Models/ModelShape.h"

#include <atomic>
#include <glm/geometric.hpp>
#include <thread>

#include "Engine/Core/PerWorld.h"
#include "Engine/Graphics/BakedFile.h"
#include "Engine/Graphics/Models/ModelBaker.h"

static void Pack(Packer& packer, ModelJoint& joint) {
    packer(joint.name);
    packer(joint.parent);
    packer(joint.at);
    packer(joint.rest);
}

static void Pack(Packer& packer, ModelShape& shape) {
    for (Mesh* mesh : {&shape.mesh, &shape.distant, &shape.shadow}) {
        packer(mesh->vertices);
        packer(mesh->indices);
        packer(mesh->bounds);
    }
    packer(shape.joints);
}

namespace {

using ShapeMap = std::map<std::string, std::shared_ptr<const ModelShape>>;
PerWorld<ShapeMap> shapes;

/// A model that is not in memory yet.
struct Job {
    std::string name;
    ModelPlan plan;
    std::shared_ptr<ModelShape> shape;

    void Run() {
        shape = LoadOrBake<ModelShape>(name, MODEL_MAKERS + plan.source, [this] { return BakeModel(plan); });
    }
};

// The map is sorted, so equal colours give equal names whatever order they were added in. Example:
// "Models/Palm" with Shirt as Berry and at most 3 parts gives "Models/Palm,Shirt=Berry,3".
std::string NameOf(const ModelOrder& order) {
    std::string name = order.path;
    for (const auto& [color, value] : order.colors) name += "," + color + "=" + value;
    if (order.mostParts != ModelShape::AllParts) name += "," + std::to_string(order.mostParts);
    return name;
}

}    // namespace

int ModelShape::JointIndex(std::string_view name) const {
    for (std::size_t i = 0; i < joints.size(); ++i) {
        if (joints[i].name == name) return int(i);
    }
    return -1;
}

float ModelShape::FootRadius() const {
    constexpr float KneeHeight = 0.6f;
    float radius = 0;
    for (const MeshVertex& vertex : mesh.vertices) {
        if (vertex.position.y < KneeHeight) radius = std::max(radius, glm::length(Math::Flat(vertex.position)));
    }
    return radius;
}

namespace ModelShapes {

std::shared_ptr<const ModelShape> Load(const ModelOrder& order) {
    const std::string name = NameOf(order);
    if (const auto known = shapes->find(name); known != shapes->end()) return known->second;
    Job job{name, ModelPlan::ReadOrStandIn(order), {}};
    job.Run();
    return (*shapes)[name] = job.shape;
}

void Prepare(const std::vector<ModelOrder>& orders) {
    std::vector<Job> jobs;
    for (const ModelOrder& order : orders) {
        const std::string name = NameOf(order);
        // The empty entry reserves the name: a repeated order, or one already in the map, fails to
        // emplace and gets no second job.
        if (shapes->emplace(name, nullptr).second) jobs.push_back({name, ModelPlan::ReadOrStandIn(order), {}});
    }
    std::atomic<std::size_t> next = 0;
    const auto work = [&] {
        // The counter hands out each index once, so a thread writes only to its own jobs.
        for (std::size_t i = next++; i < jobs.size(); i = next++) jobs[i].Run();
    };
    {
        // Leaving this block joins the helpers, so the shapes are complete before they are stored
        // below.
        std::vector<std::jthread> helpers;
        const std::size_t cores = std::max(1u, std::thread::hardware_concurrency());
        // The calling thread works too: 8 cores and 3 jobs make 2 helpers.
        for (std::size_t i = 1; i < std::min(cores, jobs.size()); ++i) helpers.emplace_back(work);
        work();
    }
    for (const Job& job : jobs) (*shapes)[job.name] = job.shape;
}

}    // namespace ModelShapes
