#pragma once
#include "Scripts/Game/UI/WorldSpace/UIWorldspacePopup.h"

class IUIFactoryTarget;
class Image;
class Text;

/// What the factory above it in the tree takes and gives, and how far it is. As long as it is seen, the player's own
/// numbers of these items are, too.
class UIFactory : public UIWorldspacePopup {
public:
    /// Once, when the factory starts.
    void Initialize();
    /// Does nothing while nobody sees it.
    void Refresh();

    FIELDS(UIWorldspacePopup, _inputImages, _outputImages, _inputTexts, _outputTexts, _progressBar)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    // In the order of the recipe, which may be shorter.
    std::vector<Ref<Image>> _inputImages, _outputImages;
    std::vector<Ref<Text>> _inputTexts, _outputTexts;
    Ref<Image> _progressBar;

    Ref<IUIFactoryTarget> _target;
    Color _defaultTextColor;
    bool _initialized = false;
};

/// A board at a forge, with nothing of its own yet.
class UIForgePopup : public UIWorldspacePopup {
    FIELDS(UIWorldspacePopup)
};
