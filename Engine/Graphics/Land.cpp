#include "Engine/Graphics/Land.h"

#include "Engine/Core/PerWorld.h"
#include "Engine/Graphics/LandForm.h"

COMPONENT(Land)

namespace {

PerWorld<std::vector<Land*>> shown;

}    // namespace

const std::vector<Land*>& Land::Shown() { return *shown; }

const LandForm& Land::Form() const {
    if (!_form) _form = std::make_shared<const LandForm>(*map);
    return *_form;
}

const LandShape& Land::Shape() const {
    if (!_shape) _shape = std::make_shared<const LandShape>(BuildLand(*map, Form()));
    return *_shape;
}

float Land::HeightAt(Vector3 place) const { return Form().Height({place.x, place.z}); }

void Land::OnActivated() { shown->push_back(this); }
void Land::OnDeactivated() { std::erase(*shown, this); }
