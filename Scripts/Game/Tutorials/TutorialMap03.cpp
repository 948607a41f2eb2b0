#include "Scripts/Game/Tutorials/Tutorial.h"

/// On the third island, the player knows what to build.
class TutorialMap03 : public Tutorial {
    FIELDS(Tutorial)

protected:
    bool ShowGoal() override {
        return CheckLeaveIsland() || CheckEnergy() || CheckStoragesFull() || CheckFactoriesFull();
    }
};
COMPONENT(TutorialMap03)
