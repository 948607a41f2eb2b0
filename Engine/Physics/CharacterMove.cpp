/*
 * Works out where an upright capsule gets to when it is moved, without touching the scene: the
 * results are `position`, `isGrounded` and `hits`. Run gathers the obstacles once, pushes the
 * capsule out of what it overlaps, and then rises, walks and drops in turn. Those steps rest on
 * Sweep, which finds the first contact along a line. `position` is the lowest point of the
 * capsule. Loose obstacles block the way sideways but neither carry the character nor push it out.
 */
#include "Engine/Physics/CharacterMove.h"

#include "Engine/Physics/CharacterController.h"
#include "Engine/Scene/Layers.h"

namespace {

constexpr float Slack = 0.01f;            // how far walking may sink into things: seams and slopes don't catch it
constexpr float Tiny = 1e-5f;             // no way worth going
constexpr float Still = 1e-4f;            // a walk that got no further has not moved at all
constexpr float StandingStill = 1e-3f;    // the same for somebody who only stands
constexpr int MostPushes = 6;

/// The direction of `v` without its height, or `otherwise` if nothing is left.
Vector3 FlatDirection(Vector3 v, Vector3 otherwise) {
    const Vector3 flat = Math::Flat(v);
    return glm::dot(flat, flat) < 1e-6f ? otherwise : glm::normalize(flat);
}

}    // namespace

bool CharacterMove::IsNothing(Vector3 way) { return glm::dot(way, way) < Tiny * Tiny; }

// Bullet's half height covers only the cylinder between the round ends, so the radius is added to
// get the full height. The slope limit becomes the least upward part of a normal: 45 degrees give
// about 0.707.
CharacterMove::CharacterMove(CharacterController& controller, Vector3 displacement)
    : _controller(controller),
      _displacement(displacement),
      _way(Math::Flat(displacement)),
      _capsule(static_cast<const btCapsuleShape&>(controller.Shape())),
      _radius(_capsule.getRadius()),
      _height(2 * (_capsule.getHalfHeight() + _radius)),
      _steepest(std::cos(glm::radians(controller.slopeLimit))),
      _surroundings(PhysicsWorld::Now().Cleared()) {
    position = controller.sceneObject().ToWorld(controller.Center()) - Math::Up * (_height / 2);
}

// The surroundings

void CharacterMove::FindObstacles() {
    constexpr float Reach = 0.1f;
    // One box for the whole move, from start to end, with room above for a step. What lies outside
    // it is not seen by any later sweep.
    Bounds box{position, position};
    box.Include(position + _displacement);
    box.min -= Vector3(_radius, 0, _radius) + Reach;
    box.max += Vector3(_radius, _height + _controller.stepOffset, _radius) + Reach;

    const SceneObject& self = _controller.sceneObject();
    PhysicsWorld::Now().ForEachNear(box, [&](Collider& collider) {
        if (collider.IsTrigger() || !Layers::Collide(self.Layer(), collider.sceneObject().Layer())) return;
        // Its own colliders and those of objects below it are left out, or it would bump into
        // itself.
        if (PhysicsWorld::Detects(collider) && !collider.sceneObject().IsIn(self)) _surroundings.Add(collider, box);
    });
    // Touches point into this list, so it must not grow once the sweeps have begun.
    _obstacles.reserve(_surroundings.Parts().size());
    for (const ConvexPart& part : _surroundings.Parts()) {
        Obstacle& obstacle = _obstacles.emplace_back(Obstacle{&part, PhysicsWorld::IsLoose(*part.collider)});
        if (part.shape->getShapeType() != TRIANGLE_SHAPE_PROXYTYPE) continue;
        btVector3 normal;
        const auto& triangle = static_cast<const btTriangleShape&>(*part.shape);
        triangle.calcNormal(normal);
        obstacle.normal = FromBullet(normal);
        // The plane of the triangle as a distance along its normal; LeastGap compares the feet
        // with it.
        obstacle.level = triangle.getVertexPtr(0).dot(normal);
    }
}

std::optional<Closest> CharacterMove::ClosestTo(const Obstacle& obstacle, Vector3 feet) const {
    const btTransform place(btMatrix3x3::getIdentity(), ToBullet(feet + Math::Up * (_height / 2)));
    std::optional<Closest> closest = obstacle.part->ClosestTo(_capsule, place);
    // A loose body counts as an upright wall from whatever side it is met, so its top can't pass
    // for ground. Straight above or below there is no sideways direction, and a fixed one is
    // taken.
    if (closest && obstacle.isLoose) closest->normal = FlatDirection(closest->normal, Math::Right);
    return closest;
}

bool CharacterMove::IsNear(const Obstacle& obstacle, Vector3 from, Vector3 to) const {
    const Vector3 around(_radius, 0, _radius);
    return obstacle.part->box.Touches({glm::min(from, to) - around, glm::max(from, to) + around + Math::Up * _height});
}

// A lower bound for the gap between the capsule and a triangle anywhere on the way, cheap enough
// to spare most exact tests. It measures from the core, the line between the centres of the round
// ends, and takes off the radius last. Over a level floor at 0, with the feet at 0.1, a radius of
// 0.35 and a height of 2, the core starts at 0.45, so the gap is 0.1. A negative result means only
// that they may touch.
float CharacterMove::LeastGap(const Obstacle& obstacle, Vector3 from, Vector3 to) const {
    const Vector3 normal = obstacle.normal;
    const auto feet = std::minmax({glm::dot(normal, from) - obstacle.level, glm::dot(normal, to) - obstacle.level});
    const auto core = std::minmax({normal.y * _radius, normal.y * (_height - _radius)});
    const float lowest = feet.first + core.first, highest = feet.second + core.second;
    const float above = std::max({lowest, -highest, 0.0f});    // the plane, or below it
    if (above > _radius || normal == Vector3(0)) return above - _radius;

    // Floors are made of many triangles in one plane, and it stands on few of them.
    const auto& triangle = static_cast<const btTriangleShape&>(*obstacle.part->shape);
    float beside = 0;
    for (int i = 0; i < 3; ++i) {
        const Vector3 corner = FromBullet(triangle.getVertexPtr(i));
        const Vector3 next = FromBullet(triangle.getVertexPtr((i + 1) % 3));
        // Points out of the triangle, within its plane. The largest distance past an edge is a
        // bound for how far the core stays beside it.
        const Vector3 out = glm::normalize(glm::cross(next - corner, normal));
        const float away = std::min(glm::dot(out, from - corner), glm::dot(out, to - corner));
        beside = std::max(beside, away + std::min(out.y * _radius, out.y * (_height - _radius)));
    }
    // The two distances stand at right angles to each other, so they combine as the sides of a
    // right triangle.
    return std::hypot(above, beside) - _radius;
}

// Without a contact the result has no obstacle and the full length as its distance, so callers can
// add the distance either way. `slack` is how deep the capsule may sink in before it counts as a
// contact.
CharacterMove::Touch CharacterMove::Sweep(Vector3 from, Vector3 direction, float length, float slack,
                                          bool withLoose) const {
    constexpr float Together = 1e-6f;    // of two at the same distance, the flatter one counts
    Touch first{};
    first.distance = length;
    for (const Obstacle& obstacle : _obstacles) {
        // Each contact shortens the way on which the remaining obstacles are tested.
        const Vector3 to = from + direction * std::min(length, first.distance + Together);
        if ((obstacle.isLoose && !withLoose) || !IsNear(obstacle, from, to)) continue;
        // With a slack of 0.01, a triangle that it enters by at most 0.005 is passed over, since
        // -0.005 + 0.01 is above Tiny.
        if (LeastGap(obstacle, from, to) + slack > Tiny) continue;
        Closest closest;
        const auto closestAfter = [&](float distance) { return ClosestTo(obstacle, from + direction * distance); };
        const auto distance = Advance(closestAfter, direction, first.distance + Together, slack, closest);
        if (!distance || *distance > length) continue;
        // At the foot of a wall, floor and wall can be met at the same distance. The floor wins
        // with its normal.y of 1 against 0, whichever comes first in the list.
        if (first && *distance >= first.distance - Together && closest.normal.y <= first.normal.y) continue;
        first = {closest, std::min(*distance, first.distance), &obstacle};
    }
    return first;
}

template <class Take>
void CharacterMove::ForEachFirm(Vector3 feet, Take take) const {
    for (const Obstacle& obstacle : _obstacles) {
        // LeastGap is just a bound, so `take` can still get an obstacle that doesn't overlap and
        // has to check the gap itself.
        if (obstacle.isLoose || !IsNear(obstacle, feet, feet) || LeastGap(obstacle, feet, feet) > -Still) continue;
        if (const auto closest = ClosestTo(obstacle, feet)) take(obstacle, *closest);
    }
}

// The parts of a move

void CharacterMove::Run(bool wasGrounded) {
    // The order matters: rising first lets a jump clear an edge before it goes sideways, and
    // dropping last decides about the ground at the final place.
    FindObstacles();
    const Vector3 start = position;
    if (_controller.recoversOverlaps) LeaveOverlaps();
    const Vector3 freed = position;
    const bool isWalking = !IsNothing(_way);

    if (_displacement.y > 0) Rise();
    if (isWalking) Walk(wasGrounded);
    if (_displacement.y < 0) Drop();

    if (isWalking) {
        // Goes back to before the overlaps were left, so pushing against a wall doesn't make it
        // tremble. Somebody who stands goes back to `freed` instead and keeps what the recovery
        // gained.
        if (glm::distance(position, start) < Still) position = start;
    } else if (isGrounded && glm::distance(position, freed) < StandingStill) {
        position = freed;
    }
}

void CharacterMove::LeaveOverlaps() {
    // Returns the most negative gap, or 0 if nothing overlaps, and sets `push` to the way out of
    // that one obstacle. Up to a depth of the radius the surface is still outside the core and its
    // normal shows the way; deeper in, WayOut has to search.
    const auto deepest = [&](Vector3 feet, Vector3& push) {
        float worst = 0;
        ForEachFirm(feet, [&](const Obstacle& obstacle, const Closest& closest) {
            if (closest.gap >= worst) return;
            worst = closest.gap;
            push = closest.gap > -_radius ? closest.normal * -closest.gap : WayOut(obstacle, feet);
        });
        return worst;
    };
    Vector3 feet = position, push{0};
    // Kept to judge the result: from a depth of 0.3, a place is accepted if it is less than 0.15
    // deep or within twice the slack.
    const float first = deepest(feet, push);
    float worst = first;
    for (int round = 0; round < MostPushes && worst < -2 * Slack; ++round) {
        feet += push;
        worst = deepest(feet, push);
    }
    // If it can't come free, it stays, rather than going back and forth.
    if (feet != position && (worst >= -2 * Slack || worst > first / 2)) position = feet;
}

/// Its core is inside: out at the top if that is near, or else sideways, never down through the ground.
Vector3 CharacterMove::WayOut(const Obstacle& obstacle, Vector3 feet) const {
    constexpr int Directions = 16;
    const btTransform& place = obstacle.part->place;
    const auto farEnd = [&](Vector3 direction) {
        // A vector on the left of a matrix is multiplied by the transpose, which for a rotation is
        // the inverse. So this turns the direction into the space of the shape.
        const btVector3 local = ToBullet(direction) * place.getBasis();
        return glm::dot(FromBullet(place * obstacle.part->shape->localGetSupportingVertex(local)) - feet, direction);
    };
    const float up = farEnd(Math::Up);
    // With a height of 2, a top 0.8 above the feet is near enough to climb out, one at 1.2 is not.
    float shortest = up <= _height / 2 ? up : Math::Infinity;
    Vector3 way = Math::Up * up;
    for (int i = 0; i < Directions; ++i) {
        const float angle = 2 * Math::Pi * float(i) / Directions;
        const Vector3 direction(std::cos(angle), 0, std::sin(angle));
        // Sideways the whole radius has to come out as well; upwards the feet are the lowest point
        // already.
        const float length = farEnd(direction) + _radius;
        if (length >= shortest) continue;
        shortest = length;
        way = direction * length;
    }
    return way;
}

void CharacterMove::Rise() {
    const Touch ceiling = Sweep(position, Math::Up, _displacement.y, 0, false);
    position.y += ceiling.distance;
    if (ceiling) Report(ceiling, Math::Up, _displacement.y);
}

void CharacterMove::Walk(bool wasGrounded) {
    const Vector3 start = position;
    std::array<Vector3, MostSlides> walls;
    int wallCount = 0;
    Vector3 ground = Math::Up;
    // `rest` stays flat, and each round tilts it to follow the ground. With a ground normal of
    // (-0.6, 0.8, 0), a rest of (1, 0, 0) becomes the way (1, 0.75, 0).
    Vector3 rest = _way;
    for (int slide = 0; slide < MostSlides && !IsNothing(rest); ++slide) {
        // On a slope it keeps its flat speed, and rises besides.
        const Vector3 way = rest - Math::Up * (glm::dot(rest, ground) / ground.y);
        const float length = glm::length(way);
        const Vector3 direction = way / length;
        const Touch touch = Sweep(position, direction, length, Slack, true);
        position += direction * touch.distance;
        if (!touch) break;
        Report(touch, direction, length);
        // If a way of 1.25 was stopped after 0.5, 0.6 of the flat rest is left.
        rest *= 1 - touch.distance / length;

        const bool isFirm = !touch.obstacle->isLoose;
        if (isFirm && IsWalkable(touch.normal)) {
            // The way follows this ground already, so tilting it again would change nothing.
            if (glm::distance(ground, touch.normal) < 1e-3f) break;
            ground = touch.normal;
            continue;
        }
        // StepUp gets the rest before the wall takes its share, and uses it up, so the walk ends
        // after a step.
        if (isFirm && wasGrounded && StepUp(rest, touch)) break;

        const Vector3 wall = FlatDirection(touch.normal, Vector3(0));
        if (wall == Vector3(0)) break;
        // Takes out the part that leads into the wall: (1, 0, 0) against a normal of (-0.6, 0,
        // 0.8) leaves (0.64, 0, 0.48), along the wall. Straight into a wall nothing is left, and
        // the test below ends the walk.
        rest -= wall * glm::dot(rest, wall);
        // Into an earlier wall, or back from where it came: it is in a corner.
        const auto isBlocking = [&](Vector3 other) { return glm::dot(rest, other) < -1e-4f * glm::length(rest); };
        if (std::any_of(walls.begin(), walls.begin() + wallCount, isBlocking) || glm::dot(rest, _way) <= 0) break;
        walls[std::size_t(wallCount++)] = wall;
    }
    if (glm::distance(position, start) < Still) position = start;
}

/// Up, forward and down again. The height of the step counts, not how far the round feet have to rise.
bool CharacterMove::StepUp(Vector3 way, const Touch& wall) {
    const Vector3 normal = FlatDirection(wall.normal, Vector3(0));
    if (normal == Vector3(0)) return false;
    // A low ceiling makes the step lower rather than impossible.
    const float up = Sweep(position, Math::Up, _controller.stepOffset, Slack, false).distance;
    if (up < 2 * Slack) return false;

    // Slow walkers would never get their middle over the edge.
    const float least = 0.15f * _radius + 2 * Slack;
    // Lengthens the way until it leads into the wall by `least`. With a radius of 0.35 that is
    // 0.0725: a walker who had 0.01 left gets 0.0625 more, one who had 0.2 keeps his way.
    way -= normal * std::max(least + glm::dot(way, normal), 0.0f);
    const float length = glm::length(way);
    const Vector3 raised = position + Math::Up * up;
    const Touch next = Sweep(raised, way / length, length, Slack, true);
    // Still blocked when raised, so this is a wall and not a step.
    if (next && next.distance < least) return false;

    const Vector3 above = raised + way * (next.distance / length);
    const Touch ground = Sweep(above, -Math::Up, up, 0, false);
    // The contact lies on the side of the round feet, so it can be higher than they are; its own
    // height is compared with the limit.
    if (!ground || !Supports(ground) || ground.point.y > position.y + _controller.stepOffset + Slack) return false;
    // Coming down where it began is no step, and the caller should slide along the wall instead.
    if (above.y - ground.distance < position.y + StandingStill) return false;
    // The first change to `position`: each failure above leaves the character where it was.
    position = above - Math::Up * ground.distance;
    return true;
}

void CharacterMove::Drop() {
    Vector3 direction = -Math::Up, earlier{0};
    float rest = -_displacement.y, gone = 0;
    for (int drop = 0; drop < MostDrops && rest > Tiny; ++drop) {
        const Touch ground = Sweep(position, direction, rest, 0, false);
        if (!ground) {
            position += direction * rest;
            // Nothing was met at all: a free fall, without ground.
            if (drop == 0) return;
            gone += rest;
            break;
        }
        Report(ground, direction, rest);
        // Tiny distances are not gone, or a character at rest would creep.
        if (ground.distance > Still) {
            position += direction * ground.distance;
            gone += ground.distance;
        }
        if (Supports(ground)) {
            isGrounded = true;
            LiftFeet();
            return;
        }
        rest -= ground.distance;
        // Straight down without its part into the surface. Its length is the sine of the slope, so
        // steep sides are slid down faster: at 60 degrees a rest of 0.1 becomes 0.0866.
        Vector3 slide = -Math::Up + ground.normal * ground.normal.y;
        if (drop > 0 && glm::dot(slide, earlier) < 0) {
            // Between two steep sides: down the line where they meet, if it leads down.
            const Vector3 crease = glm::cross(earlier, ground.normal);
            const float length = glm::length(crease);
            // The downward part of the crease at length 1. Up to 0.1, a slope of nearly 6 degrees,
            // it counts as level enough to stand in.
            const float fall = length > 1e-3f ? std::abs(crease.y) / length : 0;
            if (fall <= 0.1f) {
                isGrounded = true;
                return;
            }
            // Turned to lead down and scaled to a length of `fall`, as the slide above has the
            // sine for its length.
            slide = crease * (crease.y > 0 ? -fall / length : fall / length);
        }
        earlier = ground.normal;
        const float steepness = glm::length(slide);
        if (steepness < 1e-3f) {
            isGrounded = true;
            return;
        }
        direction = slide / steepness;
        rest *= steepness;
    }
    // No side held it, but if it hardly sank and nobody wanted to walk, it counts as standing.
    isGrounded = gone < StandingStill && IsNothing(_way);    // wedged
}

/// Walking uphill leaves them in the slack.
void CharacterMove::LiftFeet() {
    float up = 0;
    ForEachFirm(position, [&](const Obstacle&, const Closest& closest) {
        // Going straight up by the depth divided by normal.y clears the surface: 0.008 deep at a
        // normal.y of 0.8 takes 0.01. The largest lift is enough for all.
        if (closest.gap < -Still && IsWalkable(closest.normal)) up = std::max(up, -closest.gap / closest.normal.y);
    });
    position.y += up;
}

bool CharacterMove::Supports(const Touch& ground) const {
    if (IsWalkable(ground.normal)) return true;
    // Beyond 60 degrees a contact is a side, not an edge underfoot.
    if (ground.normal.y < 0.5f) return false;
    // The round feet stand on an edge: what matters is how steep the face on top is.
    constexpr float Inwards = 0.02f, Reach = 0.05f, Thickness = 0.005f;    // a bare point gets no normals
    // A small sphere is let down just behind the edge, 0.02 towards the obstacle and from 0.05
    // above, to feel the face on top instead of the slanted normal of the edge.
    const Vector3 above = ground.point - FlatDirection(ground.normal, Vector3(0)) * Inwards + Math::Up * Reach;
    const btSphereShape tip(Thickness);
    float nearest = 2 * Reach;
    Closest face{};
    for (const Obstacle& obstacle : _obstacles) {
        if (obstacle.isLoose || !obstacle.part->box.Touches({above - Math::Up * nearest, above})) continue;
        const auto closestAfter = [&](float distance) {
            const btVector3 place = ToBullet(above - Math::Up * distance);
            return obstacle.part->ClosestTo(tip, btTransform(btMatrix3x3::getIdentity(), place));
        };
        // Each face that is met shortens the way for the next, so the uppermost one remains.
        nearest = Advance(closestAfter, -Math::Up, nearest, 0, face).value_or(nearest);
    }
    return IsWalkable(face.normal);
}

// `hits` needs room for one entry from each slide of Walk, besides the ceiling of Rise or one from
// each round of Drop.
void CharacterMove::Report(const Touch& touch, Vector3 direction, float length) {
    hits[hitCount++] = {touch.obstacle->part->collider, touch.point, touch.normal, direction, length};
}
