/*
 * Gives the game's layers and layer masks names that the compiler checks. A function returning int
 * looks up one layer, while one returning unsigned gives a set of layers as bits. Larger masks are
 * joined from smaller ones with a bitwise or, so a layer added to a small mask reaches those built
 * on it. Nothing is stored here: each call asks Layers anew.
 */
#include "Scripts/Game/Layer.h"

#include "Engine/Scene/Layers.h"

using Layers::Find;
using Layers::Mask;

namespace Layer {

int Default() { return Find("Default"); }
int TransparentFX() { return Find("TransparentFX"); }
int UI() { return Find("UI"); }
int EnvironmentReflection() { return Find("Environment.Reflection"); }
int HitEffectPhysic() { return Find("HitEffectPhysic"); }
int FXPhysic() { return Find("FXPhysic"); }
int CharacterSight() { return Find("CharacterSight"); }
int CharacterHitEffectTrigger() { return Find("CharacterHitEffectTrigger"); }

int CharacterPhysicDefault() { return Find("CharacterPhysic.Default"); }
int CharacterPhysicPassCharacter() { return Find("CharacterPhysic.PassCharacter"); }
int CharacterPhysicPassPitObstacle() { return Find("CharacterPhysic.PassPitObstacle"); }
int CharacterPhysicPassCharacterPitObstacle() { return Find("CharacterPhysic.PassCharacterPitObstacle"); }
int CharacterPhysicPassLowObstacle() { return Find("CharacterPhysic.PassLowObstacle"); }
int CharacterPhysicPassAll() { return Find("CharacterPhysic.PassAll"); }

int ObstaclePhysicPit() { return Find("ObstaclePhysic.Pit"); }
int ObstaclePhysicLow() { return Find("ObstaclePhysic.Low"); }
int ObstaclePhysicHigh() { return Find("ObstaclePhysic.High"); }

// Adds bodies that let others through to the narrower mask, so a change to that one changes this
// one as well.
unsigned MaskCharacterPhysic() {
    return MaskCharacterPhysicNoPassCharacter() | Mask({"CharacterPhysic.PassAll", "CharacterPhysic.PassCharacter"});
}
unsigned MaskCharacterPhysicNoPassCharacter() {
    return Mask({"CharacterPhysic.Default", "CharacterPhysic.PassPitObstacle", "CharacterPhysic.PassLowObstacle"});
}
unsigned MaskObstaclePhysicPit() { return Mask({"ObstaclePhysic.Pit"}); }
unsigned MaskObstaclePhysicLowHigh() { return Mask({"ObstaclePhysic.Low", "ObstaclePhysic.High"}); }
unsigned MaskObstaclePhysicHigh() { return Mask({"ObstaclePhysic.High"}); }
unsigned MaskObstaclePhysicPitLow() { return Mask({"ObstaclePhysic.Pit", "ObstaclePhysic.Low"}); }
// Pit, low and high together; the masks for effects and for the navigation mesh build on it.
unsigned MaskObstaclePhysicAll() { return MaskObstaclePhysicPit() | MaskObstaclePhysicLowHigh(); }
unsigned MaskObstaclesAndEffects() { return MaskObstaclePhysicAll() | Mask({"CharacterHitEffectTrigger"}); }
unsigned MaskTerrainGround() { return Mask({"Terrain.Ground"}); }
// Ground and water go in along with the obstacles, so a new kind of obstacle has to join
// MaskObstaclePhysicAll to count here.
unsigned MaskNavMeshBuilding() {
    return MaskTerrainGround() | MaskObstaclePhysicAll() | Mask({"Terrain.Water", "NavMeshOnly"});
}
unsigned MaskUIAll() { return Mask({"UI", "UI.Cinematic"}); }
unsigned MaskUICinematic() { return Mask({"UI.Cinematic"}); }
unsigned MaskHeadTrackingTarget() { return Mask({"HeadTrackingTarget"}); }

}    // namespace Layer
