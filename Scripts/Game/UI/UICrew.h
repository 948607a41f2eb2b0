#pragma once
#include "Scripts/Game/UI/UIMenu.h"

class CrewmateData;
class Image;
class Text;
class UICrewCrewmate;
class UITutorialInteractive;

/// Who comes along, and whom the player moves: the one in the first slot. A tap brings somebody into the party or takes
/// them out, a drag changes places. The crew itself follows when the screen closes.
class UICrew : public UIMenu {
public:
    /// What a crewmate is good at.
    void ShowDetails(const Ref<CrewmateData>& crewmate);
    /// Finds a slot for a tile of the party that has just been let go.
    void OnEndDrag(UICrewCrewmate& tile);

    FIELDS(UIMenu, _partySlots, _crewmateTemplate, _detailsPreview, _detailsName, _detailsNameLabel, _statMiningText,
           _statWoodCuttingText, _statGatheringText, _statBuildText, _statFactoryText, _tutorialInteractive,
           _nobodyElseUI)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    void ListCrewmates();
    void OnPartyTapped(const UICrewCrewmate& tile);
    void OnOtherTapped(const UICrewCrewmate& tile, bool isOn);
    void Refresh();
    void ApplyParty();

    /// Who is shown in the party; empty if nobody shows this one.
    Ref<UICrewCrewmate> TileOf(const Ref<CrewmateData>& crewmate) const;
    /// The first slot that is free, or else taken; -1 if there is none.
    int GetPartySlotIndex(bool isEmpty) const;
    void AddPartyCrewmate(const Ref<CrewmateData>& crewmate, int index);
    void RemovePartyCrewmate(const Ref<CrewmateData>& crewmate);
    static void SwapPartyCrewmates(UICrewCrewmate& tile, UICrewCrewmate& other);
    int NearestSlot(const UICrewCrewmate& tile) const;
    Sequence OnEndDragSequence(Ref<UICrewCrewmate> tile, int target);

    std::vector<Ref<SceneObject>> _partySlots;    // the first one leads
    Ref<UICrewCrewmate> _crewmateTemplate;
    Ref<Image> _detailsPreview;
    Ref<Text> _detailsName;
    Ref<Image> _detailsNameLabel;
    Ref<Text> _statMiningText, _statWoodCuttingText, _statGatheringText, _statBuildText, _statFactoryText;
    Ref<UITutorialInteractive> _tutorialInteractive;
    Ref<SceneObject> _nobodyElseUI;    // instead of an empty list

    std::vector<Ref<UICrewCrewmate>> _partyCrewmates;    // one in each slot; switched off, the slot is free
    std::vector<Ref<UICrewCrewmate>> _allCrewmates;      // as the crew lists them
    Ref<CrewmateData> _previewedCrewmateData;
};
