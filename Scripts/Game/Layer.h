#pragma once

/// The layers by which the game tells things apart, by the names in Content/Layers.
namespace Layer {

int Default();
int TransparentFX();
int UI();
int EnvironmentReflection();
int HitEffectPhysic();
int FXPhysic();
int CharacterSight();
int CharacterHitEffectTrigger();

int CharacterPhysicDefault();
/// Others walk through a body on it.
int CharacterPhysicPassCharacter();
/// Nothing keeps it from falling into the water.
int CharacterPhysicPassPitObstacle();
/// And it passes walls that keep others from falling.
int CharacterPhysicPassCharacterPitObstacle();
int CharacterPhysicPassLowObstacle();
int CharacterPhysicPassAll();

// Water and drops, what one steps over, and walls.
int ObstaclePhysicPit();
int ObstaclePhysicLow();
int ObstaclePhysicHigh();

unsigned MaskCharacterPhysic();
/// Without those who let others through.
unsigned MaskCharacterPhysicNoPassCharacter();
unsigned MaskObstaclePhysicPit();
unsigned MaskObstaclePhysicLowHigh();
unsigned MaskObstaclePhysicHigh();
unsigned MaskObstaclePhysicPitLow();
unsigned MaskObstaclePhysicAll();
unsigned MaskObstaclesAndEffects();
unsigned MaskTerrainGround();
/// What an island's navigation mesh is built from.
unsigned MaskNavMeshBuilding();
unsigned MaskUIAll();
unsigned MaskUICinematic();
unsigned MaskHeadTrackingTarget();

}    // namespace Layer
