/*
 * Builds a button for each debug command and shows or hides the panel on a touch gesture. In debug
 * builds, creation collects the commands from AddCommands, sorts them and fills the list from the
 * template; in others the whole object goes. Labels and availability are brought up to date
 * whenever the panel opens and after each command.
 */
#include "Plugins/TavrikTech/Debug/UIDebugPanel.h"

#include <algorithm>

#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Engine/System/Application.h"
#include "Engine/System/Touches.h"
#include "Plugins/TavrikTech/Extenders/StringExtender.h"
#include "Plugins/TavrikTech/UI/UIUtils.h"

COMPONENT(UIDebugPanel)

void UIDebugPanel::OnCreated() {
    if (Application::IsDebugBuild()) {
        Initialize();
    } else {
        DestroyNow(sceneObject());
    }
}

void UIDebugPanel::AddCommand(std::string operation, std::function<void()> call, DebugAttribute attribute) {
    // Buttons are made just once, in Initialize, so a command added later would have none.
    _commands.push_back({std::move(operation), std::move(call), std::move(attribute)});
}

void UIDebugPanel::Initialize() {
    AddCommands();
    // Stable, so commands of equal order stay as they were added. It must precede the buttons,
    // which find their command by index.
    std::stable_sort(_commands.begin(), _commands.end(),
                     [](const Command& a, const Command& b) { return a.attribute.Order < b.attribute.Order; });

    const int place = _debugButtonTemplate->sceneObject().SiblingIndex();
    const auto refresher = [this, place](Button& button, Text& label, const Command&, int index) {
        // The list passes its command as const; the index leads to the one that can remember its
        // button and label.
        Command& command = _commands[std::size_t(index)];
        command.button = button;
        command.label = label;
        button.sceneObject().SetName(command.operation + " Button");
        button.sceneObject().SetSiblingIndex(place + index);
        button.clicked.Add(this, [this, call = command.call] {
            call();
            // A command may change what others allow or display.
            Refresh();
        });
        label.SetText(command.attribute.Name.value_or(StringExtender::ToTitle(command.operation)));
    };
    UIUtils::RefreshList(_debugButtonTemplate->sceneObject(), _commands, *_debugButtonTemplate,
                         *_debugButtonTemplate->GetInChildren<Text>(true), refresher, true);
}

void UIDebugPanel::Refresh() const {
    for (const Command& command : _commands) {
        // Bound by position, so this has to match the order of DebugAttribute's fields.
        const auto& [name, nameGetter, order, validate] = command.attribute;
        command.button->SetInteractable(!validate || validate());
        if (nameGetter) command.label->SetText(nameGetter());
    }
}

void UIDebugPanel::Tick() {
    if (IsTriggered()) Display(!_panel->IsActiveSelf());
}

void UIDebugPanel::Display(bool active) {
    if (active) Refresh();
    _panel->SetActive(active);
}

bool UIDebugPanel::IsTriggered() {
    const auto& touches = Touches::All();
    // Fingers that were just lifted may still be listed, but no longer count.
    const auto live = std::count_if(touches.begin(), touches.end(), [](const Touch& touch) {
        return touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Cancelled;
    });
    const bool isGesture = live == RequiredTouches;
    // True only in the frame in which the count becomes exactly right. Holding the fingers down
    // does not toggle again; the count must change first.
    return !std::exchange(_sameTriggeringGesture, isGesture) && isGesture;
}
