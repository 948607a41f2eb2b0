#pragma once
#include "Engine/Scene/Component.h"

class Button;
class Text;

/// What a debug command can have besides its operation.
struct DebugAttribute {
    std::optional<std::string> Name;              // on its button; made from the operation's name unless set
    std::function<std::string()> NameGetter{};    // asked anew whenever the panel is refreshed
    int Order = 0;                                // lower ones come first
    std::function<bool()> Validate{};             // may it be used now?
};

/// A panel with a button for each debug command, for debug builds only: elsewhere it removes itself. Four fingers show
/// and hide it.
///
///     void UIGameDebug::AddCommands() {
///         DEBUG_COMMAND(UnlockAllCards);
///         DEBUG_COMMAND(NextLevel, .Name = "Next island", .Validate = [] { return Game::HasInstance(); });
///     }
class UIDebugPanel : public Component {
public:
    void Show() { Display(true); }
    void Hide() { Display(false); }

    FIELDS(Component, _panel, _debugButtonTemplate)
    OPERATIONS(Show, Hide)

protected:
    virtual void AddCommands() = 0;
    void AddCommand(std::string operation, std::function<void()> call, DebugAttribute attribute);
    int RequiredTouches = 4;

    void OnCreated() override;
    void Tick() override;

private:
    struct Command {
        std::string operation;
        std::function<void()> call;
        DebugAttribute attribute;
        Ref<Button> button;
        Ref<Text> label;
    };

    void Display(bool active);
    bool IsTriggered();
    void Initialize();
    void Refresh() const;

    Ref<SceneObject> _panel;    // not the panel's own object, which has to hear the fingers while this one is hidden
    Ref<Button> _debugButtonTemplate;

    std::vector<Command> _commands;
    bool _sameTriggeringGesture = false;
};

/// Operations without arguments, or with defaults for all of them.
#define DEBUG_COMMAND(operation, ...) AddCommand(#operation, [this] { operation(); }, {__VA_ARGS__})
