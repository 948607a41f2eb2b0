#include "Scripts/Game/Tutorials/Tutorial.h"

/// On the second island, the crew works, and must not be kept from it.
class TutorialMap02 : public Tutorial {
    FIELDS(Tutorial)

protected:
    bool ShowGoal() override {
        return CheckLeaveIsland() || CheckEnergy() || CheckCookingPotBuild() || CheckStoragesFull() ||
               CheckFactoriesFull();
    }
};
COMPONENT(TutorialMap02)
