/*
 * Moves the simulated date on to check that play time leaves out pauses and carries over into the
 * next run.
 */
#include "Scripts/Meta/Analytics.h"

#include "Tests/TestWorld.h"

TEST(Analytics, CountPlayTimeWithoutPauses) {
    TestWorld world;
    Analytics* analytics = &Analytics::Instance();
    analytics->Initialize();
    Time::SkipDate(90);
    EXPECT_EQ(analytics->GetTotalGameplayTime(), 90);
    world->SetPaused(true);
    Time::SkipDate(600);
    world->SetPaused(false);
    Time::SkipDate(10);
    EXPECT_EQ(analytics->GetTotalGameplayTime(), 100);

    world->SetPaused(true);
    Time::SkipDate(600);
    world->Quit();
    world.Restart(3600);
    analytics = &Analytics::Instance();
    analytics->Initialize();
    Time::SkipDate(5);
    // 100 from before, 600 of the pause that was still open at the end, and 5 now. The 3600
    // seconds between the runs don't count.
    EXPECT_EQ(analytics->GetTotalGameplayTime(), 705) << "the last pause never ended";
}
