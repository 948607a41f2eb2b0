#pragma once
#include "Plugins/TavrikTech/Pooling/PoolableBehaviour.h"

class Animator;
class Billboard;
class Canvas;
class CanvasGroup;
class Text;

/// A few words that rise from a thing and fade; its animation gives it back to the pool. On a template without a
/// Billboard it is a text on the screen. See TextNotice for the usual case.
class UITextPopup : public PoolableBehaviour {
public:
    enum class AnimationType { Damage, Soft, Block };

    const std::string& Text() const;
    void SetText(const std::string& text);
    float FontSize() const;
    void SetFontSize(float size);
    const Color& TextColor() const;
    void SetTextColor(const Color& color);
    /// How fast the animation plays, besides what Display asks for.
    float Size() const;
    void SetSize(float size);
    /// Counts from the next display on.
    AnimationType Animation() const { return _animation; }
    void SetAnimation(AnimationType animation) { _animation = animation; }

    void Display(float speed = 1);

    FIELDS(PoolableBehaviour, _text, _canvas, _animator, _animation)

protected:
    void OnCreated() override;
    // It stays active and where it is: only its parts are switched.
    void OnSpawn() override { SetIsShown(false); }
    void OnUnspawn() override { SetIsShown(false); }

private:
    void SetIsShown(bool isShown);

    Ref<::Text> _text;
    Ref<Canvas> _canvas;
    Ref<Animator> _animator;
    AnimationType _animation = AnimationType::Damage;

    Ref<CanvasGroup> _canvasGroup;
    Ref<Billboard> _billboard;    // empty on the screen
};
ENUM(UITextPopup::AnimationType, Damage, Soft, Block)

/// Says above a thing why it can't be used now: "Full". Whoever keeps asking hears it only now and then.
class TextNotice {
public:
    void Show(const std::string& text, Vector3 place);

private:
    double _latest = -Math::Infinity;
};
