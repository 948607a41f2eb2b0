#pragma once
#include "Engine/Scene/Component.h"

class CardData;
class Image;
class Rect;
class Sprite;
class Text;

/// The face of a card: a background for its type, its picture and its name. Rare ones glow more.
class UICard : public Component {
public:
    const Ref<::CardData>& CardData() const { return _cardData; }
    void SetCardData(const Ref<::CardData>& card);
    /// After its rank has changed.
    void Refresh() { SetVisuals(_cardData); }
    /// Until it is drawn again.
    void Glow();
    /// Pays for the next rank and shows it.
    void Upgrade();

    // For those who let them appear one after the other.
    const Ref<Rect>& CardRect() const { return _cardRect; }
    const Ref<Rect>& StarsRect() const { return _starsRect; }
    const Ref<Image>& Illustration() const { return _illustration; }
    const Ref<Text>& NameText() const { return _nameText; }

    FIELDS(Component, _cardRect, _background, _illustration, _starsRect, _nameText, _commonCardglow, _uncommonCardglow,
           _rareCardglow, _backgroundSpecial, _backgroundCrewmate, _backgroundTool, _backgroundBuilding,
           _backgroundFood)

protected:
    virtual void PlayUpgradeAnimation() { Glow(); }
    /// Nothing changes for none.
    virtual void SetVisuals(const Ref<::CardData>& card);

private:
    Ref<Sprite> BackgroundOf(const ::CardData& card) const;

    Ref<Rect> _cardRect;
    Ref<Image> _background, _illustration;
    Ref<Rect> _starsRect;
    Ref<Text> _nameText;
    Ref<SceneObject> _commonCardglow, _uncommonCardglow, _rareCardglow;
    Ref<Sprite> _backgroundSpecial, _backgroundCrewmate, _backgroundTool, _backgroundBuilding, _backgroundFood;

    Ref<::CardData> _cardData;
};

/// Tells its rank as well.
class UICardWithRank : public UICard {
    FIELDS(UICard, _rankText, _rankUI)

protected:
    void PlayUpgradeAnimation() override;
    void SetVisuals(const Ref<::CardData>& card) override;

private:
    Sequence UpgradeSequence();

    Ref<Text> _rankText;
    Ref<SceneObject> _rankUI;
};
