/*
 * Finds the animator state that shows an action, and the clip data that belongs to a state.
 * GetIDAttack and GetIDHold read a table by action; GetInfo goes the other way and compares an id
 * with the NameId of each member name in the record. A member must therefore be spelled like its
 * state, or the lookup ends at the Empty item.
 */
#include "Plugins/TavrikTech/Animations/CharacterAnimationInfo.h"

#include "Engine/Animation/AnimatorController.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimatorHash.h"

ASSET(CharacterAnimationInfo)

const CharacterActionAnimations::Item CharacterActionAnimations::Empty{.Ratio = 1};

namespace {

using namespace CharacterAnimatorHash;
using Kind = CharacterActionAnimation;

struct ActionStates {
    std::int32_t steps[3];    // the last one goes on
    std::int32_t hold = CastHold;
};

// Indexed by the value of CharacterActionAnimation, so rows must keep the order of that enum. Rows
// without a second part hold with CastHold.
constexpr ActionStates StatesOf[] = {
    {{Light1, Light2, Light3}, LightHold},
    {{Heavy1, Heavy2, Heavy3}, HeavyHold},
    {{Accurate1, Accurate2, Accurate3}, AccurateHold},
    {{Spin, SpinChannel, SpinChannel}, SpinHold},
    {{Ground, Ground, Ground}, GroundHold},
    {{Aerial, Aerial, Aerial}, AerialHold},
    {{ThrowItem, ThrowItem, ThrowItem}},
    {{ThrowMagic, ThrowMagicChannel, ThrowMagicChannel}},
    {{UseItem, UseItemChannel, UseItemChannel}},
    {{UseMagic, UseMagicChannel, UseMagicChannel}},
    {{Charge, Charge, Charge}},
    {{Jump, Jump, Jump}},
    {{Roll, Roll, Roll}},
    {{Dash, Dash, Dash}},
    {{JumpAttack, JumpAttack, JumpAttack}},
    {{JumpBack, JumpBack, JumpBack}},
};

// The unsigned cast makes negative values huge, so one comparison rejects both ends.
bool IsAction(Kind action) { return std::size_t(action) < std::size(StatesOf); }

constexpr std::pair<std::int32_t, std::int32_t> ChannelBegins[] = {
    {SpinChannel, Spin}, {ThrowMagicChannel, ThrowMagic}, {UseItemChannel, UseItem}, {UseMagicChannel, UseMagic}};

/// The member with this name, if it is of this type.
template <class T, class Names>
const T* FindMember(const CharacterActionAnimations& actions, Names isWanted) {
    for (const Field& field : FieldsOf(actions)) {
        // The record mixes items and bare clips, so the type must match before the cast below is
        // valid.
        if (field.type != &FieldTypeOf<T>() || !isWanted(field.name)) continue;
        return reinterpret_cast<const T*>(reinterpret_cast<const char*>(&actions) + field.offset);
    }
    return nullptr;
}

}    // namespace

const CharacterActionAnimations::Item& CharacterActionAnimations::GetInfo(std::int32_t id) const {
    // Channels have only a bare clip, so their id is swapped for that of the beginning state
    // before the search.
    for (const auto& [channel, begin] : ChannelBegins) {
        if (id == channel) id = begin;
    }
    const Item* item = FindMember<Item>(*this, [id](std::string_view name) { return NameId(name) == id; });
    return item ? *item : Empty;
}

Ref<AnimationClip> CharacterActionAnimations::GetClip(std::string_view name) const {
    const auto isWanted = [name](std::string_view each) { return each == name; };
    if (const Item* item = FindMember<Item>(*this, isWanted)) return item->Clip;
    const auto* clip = FindMember<Ref<AnimationClip>>(*this, isWanted);
    return clip ? *clip : Ref<AnimationClip>();
}

std::int32_t CharacterAnimationInfo::GetIDAttack(Kind action, int comboStep) const {
    if (!IsAction(action)) return 0;
    comboStep = std::max(comboStep, 0);
    // Relies on Light, Heavy and Accurate being the first values of the enum, in the order of the
    // counts.
    if (action <= Kind::Accurate) {
        const int counts[] = {_baseAttackLightCount, _baseAttackHeavyCount, _baseAttackAccurateCount};
        // Blows go round: with a count of 2, steps 0, 1 and 2 give the first, second and first
        // state. A count of 0 is taken as 1, since a remainder by zero is undefined.
        comboStep %= std::max(counts[int(action)], 1);
    }
    return StatesOf[int(action)].steps[std::min(comboStep, 2)];
}

std::int32_t CharacterAnimationInfo::GetIDHold(Kind action) const {
    return IsAction(action) ? StatesOf[int(action)].hold : CastHold;
}
