/*
 * Checks when crewmates are heard: on the HUD, where the latest three lines stay for about five
 * seconds, and in the bubble over a character, where a line just said is held back for a while.
 * Both run on the time that the tests let pass.
 */
#include "Engine/Interface/Text.h"
#include "Scripts/Game/UI/UICrewmateMessage.h"
#include "Scripts/Game/UI/UIEmote.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

using Type = CrewmateMessages::Type;

class Chat : public testing::Test {
protected:
    Chat() { game.Run(1); }

    CrewmateCharacter& Spawn(const char* name) {
        return *game.Data<CrewmateData>(std::string("CREW.") + name)
                    ->InstantSpawnCharacter({20, 0, 0}, Math::Unturned, &game.Game().sceneObject());
    }
    /// Who has a line on the HUD, from top to bottom.
    std::string Speakers() {
        game.Frame();
        std::string names;
        for (const UICrewmateMessage* message : chat.AllInChildren<UICrewmateMessage>()) {
            const SceneObject& plate = *message->sceneObject().Find("Plate");
            // A hidden name plate counts as "nobody", so a line without a name still shows up in
            // the result.
            names += (plate.IsActive() ? plate.GetInChildren<Text>()->Written() : "nobody") + " ";
        }
        return names;
    }

    // This must stand before `chat`, whose initializer needs the GameUI that the started game
    // brings.
    TestGame game;
    UIEmote& chat = GameUI::Instance().Screen<UIEmote>();
};

}    // namespace

TEST_F(Chat, ShowsTheLatestThreeForFiveSeconds) {
    chat.ShowScreenspace(Type::Eat, *game.Game().Player()->Character());
    for (const auto& [type, name] : {std::pair(Type::Build, "Lily"), {Type::Store, "Troy"}, {Type::Rest, "John"}}) {
        game.Run(1);
        chat.ShowScreenspace(type, Spawn(name));
    }
    game.Run(0.4);
    // Kit spoke first and has been pushed out by the fourth line. Lily spoke at 1 second and Troy
    // at 2, so at 6.4 seconds hers is over and his is not.
    EXPECT_EQ(Speakers(), "Lily Troy John ");
    game.Run(3);
    EXPECT_EQ(Speakers(), "Troy John ");
    chat.ShowScreenspace(Type::Supply, Spawn("Andy"));
    EXPECT_EQ(Speakers(), "Troy John Andy ") << "also where Kit spoke without a name before";
    game.Run(5.5);
    EXPECT_EQ(Speakers(), "");
}

TEST_F(Chat, IsSilentAboutWhatWasJustSaid) {
    CrewmateCharacter& lily = Spawn("Lily");
    struct Case {
        double wait;
        Type type;
        bool isSaid;
    };
    // The waits add up: Store is said at 0, 0.4 and 0.8 seconds, held back at 2.8 and 29.8, and
    // said again at 31.3. Build passes at 2.8, so types are counted apart.
    for (const Case& c : {Case{0, Type::Store, true}, {0.4, Type::Store, true}, {0.4, Type::Store, true}, {2, Type::Store, false},
                          {0, Type::Build, true}, {27, Type::Store, false}, {1.5, Type::Store, true}}) {
        game.Run(c.wait);
        // Switched off first, so that an enabled bubble can come from this call alone.
        lily.UIMessage()->SetEnabled(false);
        chat.ShowWorldspace(c.type, lily);
        EXPECT_EQ(lily.UIMessage()->IsEnabled(), c.isSaid) << "after " << c.wait;
    }
}
