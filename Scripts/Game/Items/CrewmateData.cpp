/*
 * Ties a crewmate's authored data to its card, its record and its body in the world. Initialize
 * makes the card and a temporary record, and has to run before IsGuest or any spawning. Spawning
 * and unspawning both go through SetInstantiatedCharacter, which binds the body's inventory to the
 * record or releases it.
 */
#include "Scripts/Game/Items/CrewmateData.h"

#include "Engine/Graphics/SpriteRenderer.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/FX/CharacterFX.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/PlayerInventory.h"

ASSET(CrewmateData)

CrewmateStatRating CrewmateData::GetStatRating(float value) {
    // Each step raises the limit by a quarter, and a value on the limit keeps the lower rating.
    // 1.1 passes 0.5, 0.75 and 1 but not 1.25, which gives 3, or C; anything above 1.75 is S.
    int rating = 0;
    while (rating < int(CrewmateStatRating::S) && !(value <= 0.5f + 0.25f * float(rating))) ++rating;
    return CrewmateStatRating(rating);
}

void CrewmateData::Initialize() {
    _ownedCard = CardData::Make(
        {_character->sceneObject().Name(), _icon, CardType::Crewmate, _displayedName, CardRankMax, _rarity, *this});
    _card = _ownedCard.get();
    _profile = std::make_shared<GameProfile>();
    _profile->DataIdReference = Ref<CrewmateData>(*this);
}

bool CrewmateData::IsGuest() const { return Belongings().GetCardRank(_card) == 0; }

void CrewmateData::SetInstantiatedCharacter(const Ref<CrewmateCharacter>& character) {
    if (character) {
        character->Inventory().LoadProfile(_profile);
    } else if (_instantiatedCharacter) {
        _instantiatedCharacter->Inventory().LoadProfile(nullptr);
    }
    _instantiatedCharacter = character.Get();
    if (_instantiatedCharacter) _instantiatedCharacter->UpdateStats();
}

void CrewmateData::OnCharacterDestroy(CrewmateCharacter& character) {
    // A body that is fading out has been let go already, so its end does not release a new one
    // spawned meanwhile.
    if (_instantiatedCharacter == Ref(character)) SetInstantiatedCharacter({});
}

const Ref<CrewmateCharacter>& CrewmateData::InstantSpawnCharacter(Vector3 position, const Quaternion& rotation,
                                                                  SceneObject* parent) {
    SetInstantiatedCharacter(Instantiate(*_character, position, rotation, parent));
    return _instantiatedCharacter;
}

SequenceHandle CrewmateData::SpawnCharacter(Vector3 position, const Quaternion& rotation, SceneObject* parent) {
    CharacterFX& fx = *InstantSpawnCharacter(position, rotation, parent)->FX();
    fx.SetIsVisible(false);
    return fx.FadeVisible(true);
}

void CrewmateData::InstantUnspawnCharacter() {
    // The copy keeps hold of the body, as the next call empties the member.
    if (const Ref<CrewmateCharacter> character = _instantiatedCharacter) {
        SetInstantiatedCharacter({});
        DestroyNow(character->sceneObject());
    }
}

SequenceHandle CrewmateData::UnspawnCharacter() {
    // Needs a body, unlike InstantUnspawnCharacter. It is let go at once, so the crewmate counts
    // as having none while the old one still fades.
    const Ref<CrewmateCharacter> character = _instantiatedCharacter;
    SetInstantiatedCharacter({});
    character->AI()->SetEnabled(false);
    character->SetCurrentAction(CrewmateCharacter::Action::None);
    // Whatever else it was about to do.
    StopAll(&character->sceneObject());
    for (const Component* part : character->sceneObject().Components()) StopAll(part);
    // Started after the StopAll calls, which would otherwise end it as well.
    return Run(UnspawnSequence(character), &character->sceneObject());
}

Sequence CrewmateData::UnspawnSequence(Ref<CrewmateCharacter> character) {
    co_await character->FX()->FadeVisible(false);
    Destroy(character->sceneObject());
}
