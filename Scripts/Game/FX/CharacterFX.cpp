/*
 * Paints a model opaque, see-through or gone by changing shader, alpha and tint on its materials.
 * _isVisible holds the state aimed at, which a running fade may not have reached yet.
 */
#include "Scripts/Game/FX/CharacterFX.h"

#include "Engine/Graphics/Renderer.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/FX/ShaderHash.h"
#include "Scripts/Game/GameResources.h"

COMPONENT(CharacterFX)

void CharacterFX::OnCreated() {
    for (Renderer* renderer : AllInChildren<Renderer>()) _renderers.emplace_back(renderer);
}

void CharacterFX::Paint(bool isOpaque, float alpha) {
    const GameResources& resources = GameResources::Instance();
    const Ref<Shader>& shader = isOpaque ? resources.ToonShader() : resources.AlphaToonShader();
    // It takes on the colour of the air before it can no longer be seen.
    const Color overlay = isOpaque ? Color{0, 0, 0, 0} : Color{0, 0.1f, 0.3f, 2 * (1 - alpha)};
    for (const Ref<Renderer>& renderer : _renderers) {
        // The list is gathered once at creation, and a renderer may have gone since.
        if (!renderer) continue;
        for (const auto& material : renderer->Materials()) {
            material->SetShader(shader);
            material->SetFloat(ShaderHash::Alpha, alpha);
            // At alpha 0.75 the tint's strength is 0.5, and at 0.5 it is already 1.
            material->SetColor(ShaderHash::OverlayColor, overlay);
        }
    }
}

void CharacterFX::SetIsVisible(bool isVisible) {
    if (isVisible == _isVisible) return;
    _isVisible = isVisible;
    // A fade still running would paint over the state set below.
    _fade.Stop();
    Paint(isVisible, isVisible ? 1 : 0);
}

SequenceHandle CharacterFX::FadeVisible(bool isVisible) {
    if (isVisible == _isVisible) return _fade;
    _isVisible = isVisible;
    _fade.Start(FadeSequence(isVisible), nullptr);    // goes on while the model is switched off
    return _fade;
}

Sequence CharacterFX::FadeSequence(bool isVisible) {
    // The object can go during a wait, hence the test on each round. A frame of 0.05 seconds takes
    // a third off.
    for (float left = 1; left > 0 && IsAlive(); left -= Time::Delta() / FadeAnimationDuration) {
        Paint(false, isVisible ? 1 - left : left);
        co_await NextFrame();
    }
    // The loop stops short of the end value; this paints it, and gives a shown model its opaque
    // shader back.
    if (IsAlive()) Paint(isVisible, isVisible ? 1 : 0);
}
