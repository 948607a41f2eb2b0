#include "Engine/Core/Random.h"
#include "Tests/Plugins/TavrikTech/Navigation/Island.h"
#include "Tests/TestWorld.h"

namespace {

Vector3 Somewhere(float reach) { return {Random::Range(-reach, reach), 0, Random::Range(-reach, reach)}; }

}    // namespace

TEST(Navigator, TenThousandWalksAllEndWhereTheyShould) {
    TestWorld world;
    Island island;
    for (int i = 0; i < 40; ++i)
        island.Wall(Somewhere(25) + Math::Up, {Random::Range(0.5f, 4.0f), 2, Random::Range(0.5f, 4.0f)});
    island.Build();
    const Navigation& navigation = Navigation::Instance();

    struct Walker {
        Ref<CharacterControllerNavigator> navigator;
        Vector3 goal;
        int framesLeft = 0;
    };
    std::vector<Walker> walkers(200);
    for (Walker& walker : walkers) {
        walker.navigator = PutNavigator(navigation.SamplePosition(Somewhere(25), NavigatorSize::Small, false, 20));
        walker.navigator->sceneObject().SetLayer(Layers::Find("People"));
    }
    int begun = 0, ended = 0, missed = 0;
    for (bool isSomebodyWalking = true; isSomebodyWalking;) {
        isSomebodyWalking = false;
        for (Walker& walker : walkers) {
            CharacterControllerNavigator& navigator = *walker.navigator;
            if (!navigator.IsMoving()) {
                if (walker.framesLeft > 0) {
                    ++ended;
                    if (navigator.PathStatus() == NavigationPathStatus::Complete &&
                        FlatDistance(navigator.Position(), walker.goal) > 0.11f)
                        ++missed;
                }
                walker.framesLeft = 0;
                if (begun == 10'000) continue;
                ++begun;
                const Vector3 goal = navigator.Position() + Somewhere(3);
                walker.goal = navigation.SamplePosition(goal, navigator);
                navigator.SetMoveSpeed(Random::Range(1.0f, 12.0f));
                walker.framesLeft = 60 * 30;
                navigator.MoveTo(walker.goal, true);
            }
            ASSERT_GT(--walker.framesLeft, 0) << "from " << navigator.Position().x << ", " << navigator.Position().z
                                              << " to " << walker.goal.x << ", " << walker.goal.z;
            isSomebodyWalking = true;
        }
        world.Frame();
    }
    EXPECT_EQ(ended, 10'000);
    EXPECT_EQ(missed, 0);
}
