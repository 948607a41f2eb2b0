/*
 * Tests for the rack and the bin, where Lily leaves what she carries and the player collects it.
 * An item moves from her inventory to a storage and on to Belongings; Carried, Stored and Owned
 * count these three places, and their sums show whether anything got lost or doubled. Lily is
 * warped about with her AI switched off, while the player walks by thumb. Further tests cover the
 * board above a storage and the room that cards add.
 */
#include "Scripts/Game/Interactable/Storage.h"

#include "Engine/Graphics/Camera.h"
#include "Engine/Interface/Text.h"
#include "Engine/System/Haptics.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/ItemDropOnHitInteractable.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/UI/WorldSpace/UIStoragePopup.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

/// Kit and Lily on Fernshore, where rack and bin have been built.
class Storages : public testing::Test {
protected:
    // Ground positions: the second number is the z coordinate, as Send shows.
    static constexpr Vector2 AtRack{0, -13.2f}, AtBin{10, 3}, Away{0, 0};

    // Lily has to be in the party before Restart, which reaches for her character in the level.
    Storages() {
        Belongings().AddCards(Data<CardData>("CARD.Lily"), 1);
        Lily().SetInParty(true);
        GameLevel::Current()->UnlockAll(true);
        Restart();
    }
    void Restart() {
        player.Restart();
        // A restart brings the level up afresh, so her AI and the item sources must be switched
        // off again each time.
        Lily().InstantiatedCharacter()->AI()->SetEnabled(false);    // it goes where the test sends it
        // Nobody picks up anything on the way.
        for (const auto& source : GameLevel::Current()->Pieces<ItemDropOnHitInteractable>()) source->SetEnabled(false);
    }

    template <class TData>
    static Ref<TData> Data(const char* id) { return GameResources::Instance().GetData<TData>(id); }
    static CrewmateData& Lily() { return *Data<CrewmateData>("CREW.Lily"); }
    static Ref<ItemData> Wood() { return Data<ItemData>("ITEM.Wood"); }
    static Ref<ItemData> Stone() { return Data<ItemData>("ITEM.Stone"); }
    // Looked up anew on each call, so these still work after a restart. A reference kept from
    // before one would not.
    static Storage& Rack() { return Thumb::Piece<Storage>("TimberRack"); }
    static Storage& Bin() { return Thumb::Piece<Storage>("StoneBin"); }

    static int Carried(const Ref<ItemData>& item) {
        return Lily().InstantiatedCharacter()->Inventory().Items().GetDataCount(item);
    }
    static int Stored(const Ref<ItemData>& item) {
        return Rack().Items().GetDataCount(item) + Bin().Items().GetDataCount(item);
    }
    static int Owned(const Ref<ItemData>& item) { return Belongings().Items().GetDataCount(item); }

    static void Give(const Ref<ItemData>& item, int count) {
        Lily().InstantiatedCharacter()->Inventory().AddItems(item, count);
    }
    void Send(Vector2 place) {
        CharacterControllerNavigator& legs = *Lily().InstantiatedCharacter()->Navigator();
        legs.WarpTo({place.x, 0, place.y}, legs.Rotation(), true);
        player.Run(0.1);    // the ground where it stood is free again
    }
    // Lifting the thumb matters: the player takes things out while it is off the joystick.
    void Visit(Vector2 place) {
        ASSERT_TRUE(player.WalkTo(place));
        player.Lift();
    }

    Thumb player;
};

}    // namespace

TEST_F(Storages, KeepWhatTheCrewBringsUntilThePlayerTakesItToTheItemThroughAnyEnd) {
    Give(Wood(), 17);
    Give(Stone(), 23);
    Send(AtRack);
    player.Run(0.5);
    // Some wood stored and some still carried means that the restart below falls in the middle of
    // the handover.
    EXPECT_GT(Stored(Wood()), 2);
    EXPECT_GT(Carried(Wood()), 2);
    Restart();
    EXPECT_EQ(Stored(Wood()) + Carried(Wood()), 17) << "quit while they are handed over";
    Send(AtRack);
    player.Run(2);
    EXPECT_EQ(Stored(Wood()), 17);
    Send(AtBin);
    player.Run(2);
    // Each storage has room for 20 to begin with, so 3 of the 23 stones stay with Lily.
    EXPECT_EQ(Stored(Stone()), 20);
    EXPECT_EQ(Carried(Stone()), 3) << "there is no room for more";
    // She still has three stones, and beside the bin she could refill it while the player empties
    // it.
    Send(Away);

    int pulses = 0;
    // Counts medium impacts alone, and none may come while the rack is partly emptied and the
    // taking is broken off.
    Haptics::Pulsed().Add(&Rack(), [&pulses](HapticType type) { pulses += type == HapticType::MediumImpact; });
    Visit(AtRack);
    player.Run(0.3);
    const int taken = Owned(Wood());
    EXPECT_GT(taken, 2);
    EXPECT_LT(taken, 8);
    // A slight push is enough to stop the taking, though it hardly moves the player. The count is
    // read one frame later, once the push has had its effect.
    player.Push({0.05f, 0});
    player.Frame();
    const int left = Stored(Wood());
    player.Run(1);
    EXPECT_EQ(Stored(Wood()), left) << "the thumb is back on the joystick";
    EXPECT_EQ(pulses, 0);
    player.Lift();
    player.Run(0.2);
    EXPECT_LT(Stored(Wood()), left);
    EXPECT_GT(Stored(Wood()), 0);

    Restart();
    EXPECT_EQ(Stored(Wood()) + Owned(Wood()), 17) << "quit while they are taken";
    Visit(AtRack);
    player.Run(2);
    Visit(Away);    // not along the rocks
    Visit(AtBin);
    player.Run(2);
    EXPECT_EQ(Owned(Wood()), 17);
    EXPECT_EQ(Owned(Stone()), 20);
    EXPECT_EQ(Stored(Wood()) + Stored(Stone()), 0);
}

TEST_F(Storages, ShowWhatTheyHoldToThePlayerOnly) {
    Rack().AddItem(Wood(), 12);
    UIStoragePopup& popup = *Rack().GetInChildren<UIStoragePopup>(true);
    // Joins the texts that are switched on, so a match also proves that no other text is showing.
    const auto words = [&popup] {
        std::string all;
        for (const Text* text : popup.AllInChildren<Text>()) {
            if (text->IsEnabled()) all += text->Written();
        }
        return all;
    };
    Send(AtRack);
    player.Run(2);
    EXPECT_FALSE(popup.IsEnabled());
    Send(Away);
    ASSERT_TRUE(player.WalkTo(AtRack));
    // The thumb has not been lifted yet, so nothing has been taken and all 12 are still shown.
    player.Frame();
    EXPECT_TRUE(popup.IsEnabled());
    EXPECT_EQ(words(), "12/20");
    player.Lift();
    player.Run(2);
    EXPECT_EQ(words(), "Empty");
    // Far more than the room of 20: the board then shows a word instead of a count.
    Rack().AddItem(Wood(), 99);
    player.Run(3);
    EXPECT_EQ(words(), "Full");
    ASSERT_TRUE(player.WalkTo(Away));
    EXPECT_FALSE(popup.IsEnabled());
}

TEST_F(Storages, ShowAllOfTheirBoardAlsoAtTheEdgeOfTheScreen) {
    Visit(AtRack);
    player.Run(1);
    UIStoragePopup& popup = *Bin().GetInChildren<UIStoragePopup>();    // far up to the right
    popup.SetEnabled(true);
    player.Run(0.1);
    for (const Vector3 corner : popup.sceneObject().Find("Box")->Get<Rect>()->WorldCorners()) {
        // Dividing by the screen size turns pixels into shares from 0 to 1, whatever the
        // resolution.
        const Vector2 place = Vector2(Camera::Main()->ToScreen(corner)) / Screen::Size();
        EXPECT_TRUE(place.x > 0 && place.x < 1 && place.y > 0 && place.y < 1) << place.x << ", " << place.y;
    }
}

TEST_F(Storages, GrowWithTheRankOfTheirCard) {
    EXPECT_EQ(Rack().ActualMaxResourcesCount(), 20);
    const Ref<CardData> card = Data<CardData>("CARD.TimberRack");
    Belongings().AddCards(card, 1);
    EXPECT_EQ(Rack().ActualMaxResourcesCount(), 26);
    EXPECT_EQ(Bin().ActualMaxResourcesCount(), 20);
    // The first pair is spelled out because it sets the type for the bare braces after it. Ranks 3
    // and 4 give the same room.
    for (const auto& [rank, room] : {std::pair(2, 33), {3, 40}, {4, 40}}) {
        Rack().SetUpgradeRank(card, rank);
        EXPECT_EQ(Rack().ActualMaxResourcesCount(), room);
    }
    // True although just 40 of the 50 fit. The rank was set on the rack alone and not bought, so
    // after the restart the room is smaller than what lies there.
    EXPECT_TRUE(Rack().AddItem(Wood(), 50));
    EXPECT_TRUE(Rack().IsCompletelyFull());
    Restart();
    EXPECT_EQ(Stored(Wood()), 40) << "more than there is room for now, but nothing is lost";
}
