/*
 * Counts up how many letters show and hands each new count to the Text beside it.
 */
#include "Engine/Interface/TextPlayer.h"

#include <algorithm>

#include "Engine/Interface/Text.h"
#include "Engine/Time/Time.h"

COMPONENT(TextPlayer, {.needs = {&Text::Class()}})

void TextPlayer::OnFieldsSet() { _text = Get<Text>(); }

void TextPlayer::SetText(std::string text) {
    _text->SetText(std::move(text));
    Show(0);
}

bool TextPlayer::AreAllLettersShown() const { return _shown >= float(_text->LetterCount()); }

void TextPlayer::ShowAll(bool skipsEffects) {
    // A count already past the end is kept, or the last letters would shrink again.
    Show(skipsEffects ? Math::Infinity : std::max(_shown, float(_text->LetterCount())));
}

// The count runs on past the last letter, so that it can finish growing.
void TextPlayer::Tick() { Show(_shown + lettersPerSecond * Time::Delta()); }

void TextPlayer::Show(float letters) {
    _shown = letters;
    _text->SetReveal(letters);
}
