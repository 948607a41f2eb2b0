/*
 * Spaces the meals on a pot's tray: width steps along x by the meal's z size, length along z by
 * its x size.
 */
#include "Scripts/Game/Interactable/CookingPotRankModel.h"

#include "Engine/Graphics/ParticleSystem.h"

COMPONENT(CookingPotRankModel)

Vector3 CookingPotRankModel::MealPosition(int length, int width) const {
    return _mealObjectSize * 0.5f + Vector3(float(width) * _mealObjectSize.z, 0, float(length) * _mealObjectSize.x);
}
