#pragma once
#include "Engine/Scene/Component.h"

class Text;

/// Reveals the text beside it letter by letter, in game time and only while enabled.
class TextPlayer : public Component {
public:
    /// Replaces the text and starts to reveal it.
    void SetText(std::string text);
    bool AreAllLettersShown() const;
    /// The last letters still grow in, unless effects are skipped.
    void ShowAll(bool skipsEffects = true);

    FIELDS(Component, lettersPerSecond)
    OPERATIONS(SetText, ShowAll)

protected:
    void OnFieldsSet() override;
    void Tick() override;

private:
    void Show(float letters);

    float lettersPerSecond = 30;

    Ref<Text> _text;
    float _shown = 0;
};
