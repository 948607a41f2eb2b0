#pragma once

/// The layers that the game asks for, by the names in Content/Layers.
namespace Layer {

int CharacterPhysicDefault();
/// Others walk through a body on it.
int CharacterPhysicPassCharacter();
/// Nothing keeps it from falling into the water.
int CharacterPhysicPassPitObstacle();
/// And it passes walls that keep others from falling.
int CharacterPhysicPassCharacterPitObstacle();
int ObstaclePhysicHigh();

unsigned MaskCharacterPhysic();
unsigned MaskTerrainGround();
/// What an island's navigation mesh is built from.
unsigned MaskNavMeshBuilding();
unsigned MaskUIAll();
unsigned MaskUICinematic();
unsigned MaskHeadTrackingTarget();

}    // namespace Layer
