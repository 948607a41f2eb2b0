#pragma once
#include <optional>
#include <vector>

#include "Engine/Core/Math.h"
#include "Engine/Core/Object.h"

class BuildingInteractable;
class Button;
class Control;
class Interactable;
class ItemData;
class SceneObject;
class UICookingMinigame;

/// What somebody sees who holds the phone. Nothing here looks behind the picture.
namespace Sight {

struct Wish {
    Ref<ItemData> item;
    int count;
};
/// What the board or the sign of a site, a ship or a closed tile says that it still wants. Empty if there is none.
std::vector<Wish> WishesOf(const Interactable& piece);
/// All is there, and somebody has to build.
bool ShowsProgress(const BuildingInteractable& site);

/// What the hint arrow points at; empty if there is none.
Ref<SceneObject> Hint();
/// What a lesson has put a frame around, in pixels.
std::optional<Vector2> Lesson();
/// On the open map: an island that is new, or else one where chests are left. Empty if there is none.
Ref<Control> IslandToSee();
bool CanBePressed(const Control& control);
/// Whatever a finger could press at this moment.
std::vector<Control*> Buttons();
/// What can be done where the player stands; empty if it is nothing.
Ref<Button> Offer();
/// Is it played now?
Ref<UICookingMinigame> Cooking();
/// Where the cursor runs over the bar, and where the green begins and ends, from 0 to 1.
struct Bar {
    float cursor, greenBegin, greenEnd;
};
Bar BarOf(const UICookingMinigame& game);

/// All that changes when the player gets on. Two moments in which nothing has happened are equal.
std::vector<float> Account();

}    // namespace Sight
