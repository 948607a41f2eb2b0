/*
 * Follows an item through its life: thrown, come to rest, picked up, handed back to the pool, lent
 * out again, and sunk in the sea. Items are spawned from the template that GameResources holds,
 * and the tests go on reading an item after it was unspawned, since the pool keeps the object. The
 * last test calls Land without any flight, to hear how many sounds a crowd of landings makes and
 * how their pitch climbs.
 */
#include "Engine/Audio/AudioClip.h"
#include "Engine/Audio/Voices.h"
#include "Engine/Graphics/Land/LandShape.h"
#include "Engine/Physics/RigidBody.h"
#include "Plugins/TavrikTech/FX/PoolableParticleFX.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Input/PlayerInput.h"
#include "Scripts/Game/Items/ItemObject.h"
#include "Tests/Scripts/Game/TestGame.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

TEST(ItemObject, FliesLandsAndIsPickedUp) {
    TestGame game;
    game.Run(0.5);
    const auto wood = game.Data<ItemData>("ITEM.Wood");
    GamePlayer& player = *game.Game().Player();
    const Vector3 kit = player.Character()->sceneObject().Position();
    ItemObject& item =
        GameResources::Instance().ItemObject()->Spawn(wood, kit + Vector3(0, 1, 3), Quaternion(1, 0, 0, 0));
    item.SetUsePhysic(true);
    // At a gravity of 9.81 the item rises by 4 * 0.3 - 0.44, about 0.76, in the first 0.3 seconds.
    // It is then some 1.76 above the kit's height, clear of the 1.5 checked below.
    item.Rigidbody()->AddVelocity({0, 4, 1});
    game.Run(0.3);
    EXPECT_GT(item.sceneObject().Position().y, 1.5f);
    game.Run(4);
    EXPECT_NEAR(item.sceneObject().Position().y, 0, 0.3);
    EXPECT_FALSE(item.UsePhysic()) << "it has come to rest";

    item.SetIsPickable(true);
    player.Get<PlayerInput>()->SetMoveDirection(Vector2(0, 1));
    game.Run(2);
    EXPECT_EQ(player.Inventory().Items().GetDataCount(wood), 1);
    EXPECT_TRUE(item.IsUnspawned());
}

TEST(ItemObject, LeavesWithItsIslandAndIsUsedAgain) {
    TestGame game;
    ItemObject& original = *GameResources::Instance().ItemObject();
    const ItemObject& wood = original.Spawn(game.Data<ItemData>("ITEM.Wood"), Vector3(0), Quaternion(1, 0, 0, 0));
    PoolableObject::UnspawnAll();
    EXPECT_FALSE(wood.sceneObject().IsActive());
    const ItemObject& stone = original.Spawn(game.Data<ItemData>("ITEM.Stone"), Vector3(0), Quaternion(1, 0, 0, 0));
    // The same address shows that the pool lent out the object it had just taken back, so the
    // model checked next must have been replaced on reuse.
    EXPECT_EQ(&stone, &wood);
    EXPECT_EQ(stone.Model(), "Models/Items/Stone");
    EXPECT_FALSE(stone.IsPickable());
}

TEST(ItemObject, SplashesAndStaysWhereItFallsIntoTheSea) {
    Thumb player;
    const auto wood = GameResources::Instance().GetData<ItemData>("ITEM.Wood");
    ItemObject& item = GameResources::Instance().ItemObject()->Spawn(wood, {0, 3, -30}, Quaternion(1, 0, 0, 0));
    item.SetUsePhysic(true);
    // At ordinary gravity 0.7 seconds of falling cover about 2.4 of the 3 units, so nothing may
    // have splashed yet.
    player.Run(0.7);
    const auto splashes = [] { return Game::Instance().AllInChildren<PoolableParticleFX>().size(); };
    EXPECT_EQ(splashes(), 0u);
    player.Run(0.5);
    EXPECT_EQ(splashes(), 1u);
    EXPECT_FALSE(item.UsePhysic());
    EXPECT_NEAR(item.sceneObject().Position().y, LandShape::WaterHeight, 0.5f);
}

TEST(ItemObject, AreHeardAsARunThatClimbsWhenManyLandAtOnce) {
    TestGame game;
    std::map<std::int32_t, float> pitches;    // by sound, in their order
    for (int frame = 0; frame < 30; ++frame) {
        for (int i = 0; i < 2; ++i) {
            GameResources::Instance()
                .ItemObject()
                ->Spawn(game.Data<ItemData>("ITEM.Wood"), Vector3(0), Quaternion(1, 0, 0, 0))
                .Land();
        }
        // Read before the frame moves on, so that sounds begun by this frame's two landings are
        // found. A voice that plays for several frames keeps one entry, under its id.
        for (const Voice& voice : Voices::Playing()) {
            if (voice.clip->Path().starts_with("Sounds/Cork")) pitches[voice.id] = voice.pitch;
        }
        game.Frame();
    }
    // Sixty landings in 30 frames may give only 7 to 11 sounds.
    EXPECT_NEAR(double(pitches.size()), 9, 2) << "sounds in half a second";
    EXPECT_GT(pitches.rbegin()->second, 1.3f * pitches.begin()->second);
}

}    // namespace
