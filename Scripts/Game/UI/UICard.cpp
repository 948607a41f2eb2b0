/*
 * Draws the face of a card and plays its upgrade. SetCardData and Refresh both end in the virtual
 * SetVisuals, to which the ranked kind adds its number. Upgrade lets the inventory pay first, then
 * redraws the deck's offer and this card, and animates last, since drawing puts out the glow.
 */
#include "Scripts/Game/UI/UICard.h"

#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Interface/Image.h"
#include "Engine/Interface/Text.h"
#include "Engine/Scene/SceneTweens.h"
#include "Engine/System/Haptics.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICardDeck.h"
#include "Scripts/Meta/Analytics.h"

COMPONENT(UICard)
COMPONENT(UICardWithRank)

namespace {

constexpr float BadgeGrowth = 1.5f, BadgeTime = 0.3f;
constexpr float PunchStrength = 0.4f, PunchTime = 0.2f;
constexpr int PunchVibrations = 3;

}    // namespace

void UICard::SetCardData(const Ref<::CardData>& card) {
    _cardData = card;
    SetVisuals(card);
}

void UICard::SetVisuals(const Ref<::CardData>& card) {
    if (!card) return;
    _nameText->SetText(card->DisplayedName());
    _illustration->SetSprite(card->Crewmate() ? card->Crewmate()->Preview() : card->Icon());
    _background->SetSprite(BackgroundOf(*card));
    for (const auto& glow : {_commonCardglow, _uncommonCardglow, _rareCardglow}) glow->SetActive(false);
}

Ref<Sprite> UICard::BackgroundOf(const ::CardData& card) const {
    switch (card.Type()) {
        case CardType::Perk: return _backgroundSpecial;
        case CardType::Crewmate: return _backgroundCrewmate;
        case CardType::Tool: return _backgroundTool;
        case CardType::Building: return _backgroundBuilding;
        case CardType::Meal: return _backgroundFood;
    }
    // Reached only by a type without a case above; the background then gets no sprite.
    return {};
}

void UICard::Glow() {
    const std::array glows{_commonCardglow, _uncommonCardglow, _rareCardglow};
    // The rarity serves as the index, so the array must keep the order of the enum. A value beyond
    // the third throws.
    glows.at(std::size_t(_cardData->Rarity()))->SetActive(true);
}

void UICard::Upgrade() {
    Belongings().UpgradeCard(_cardData);
    GameUI::Instance().Screen<UICardDeck>().SetUIUpgrade(_cardData);
    Refresh();
    PlayUpgradeAnimation();
    Haptics::Pulse(HapticType::Success);
    // The rank is read after the upgrade, so the new one is reported.
    Analytics::Instance().CardUpgraded(_cardData->Id(), Belongings().GetCardRank(_cardData));
}

void UICardWithRank::SetVisuals(const Ref<::CardData>& card) {
    UICard::SetVisuals(card);
    if (card) _rankText->SetText(std::to_string(Belongings().GetCardRank(card)));
}

/// Goes on while the card is hidden, so that its badge is never left large.
void UICardWithRank::PlayUpgradeAnimation() { ::Run(UpgradeSequence(), nullptr); }

// The scalings are not awaited and overlap the waits: the badge grows from 0.1 to 0.4 s, the glow
// comes at 0.3, the punch lasts from 0.5 to 0.7, and the badge shrinks from 1.2 to 1.5.
Sequence UICardWithRank::UpgradeSequence() {
    co_await Seconds(0.1);
    ScaleTo(_rankUI, BadgeGrowth, BadgeTime);
    co_await Seconds(0.2);
    Glow();
    co_await Seconds(0.2);
    PunchScale(_rankText->sceneObject(), Vector3(PunchStrength), PunchTime, PunchVibrations);
    co_await Seconds(0.7);
    ScaleTo(_rankUI, 1, BadgeTime);
}
