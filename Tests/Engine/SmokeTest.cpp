/*
 * Runs an otherwise empty world for one second, expecting nothing further.
 */
#include "Tests/TestWorld.h"
TEST(World, Runs) { TestWorld world; world.Run(1); }
