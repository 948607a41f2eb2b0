#include "Scripts/Game/Layer.h"

#include "Engine/Scene/Layers.h"

namespace Layer {

int CharacterPhysicDefault() { return Layers::Find("CharacterPhysic.Default"); }
int CharacterPhysicPassCharacter() { return Layers::Find("CharacterPhysic.PassCharacter"); }
int CharacterPhysicPassPitObstacle() { return Layers::Find("CharacterPhysic.PassPitObstacle"); }
int CharacterPhysicPassCharacterPitObstacle() { return Layers::Find("CharacterPhysic.PassCharacterPitObstacle"); }
int ObstaclePhysicHigh() { return Layers::Find("ObstaclePhysic.High"); }

unsigned MaskCharacterPhysic() {
    return Layers::Mask({"CharacterPhysic.Default", "CharacterPhysic.PassPitObstacle",
                         "CharacterPhysic.PassLowObstacle", "CharacterPhysic.PassAll",
                         "CharacterPhysic.PassCharacter"});
}
unsigned MaskTerrainGround() { return Layers::Mask({"Terrain.Ground"}); }
unsigned MaskNavMeshBuilding() {
    return Layers::Mask({"Terrain.Ground", "Terrain.Water", "ObstaclePhysic.Pit", "ObstaclePhysic.Low",
                         "ObstaclePhysic.High", "NavMeshOnly"});
}
unsigned MaskUIAll() { return Layers::Mask({"UI", "UI.Cinematic"}); }
unsigned MaskUICinematic() { return Layers::Mask({"UI.Cinematic"}); }
unsigned MaskHeadTrackingTarget() { return Layers::Mask({"HeadTrackingTarget"}); }

}    // namespace Layer
