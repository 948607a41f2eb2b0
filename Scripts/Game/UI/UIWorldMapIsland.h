#pragma once
#include "Engine/Scene/Component.h"

class Button;
class GameLevel;
class Image;
class Text;

/// An island on the map. A tap sails there.
class UIWorldMapIsland : public Component {
public:
    void PickIsland();
    /// Is the player there?
    bool IsHere() const;

    struct ProducedResource : Record {
        Ref<Image> Icon;
        Ref<Text> Count;
        FIELDS(Record, Icon, Count)
    };

    FIELDS(Component, _gameLevel, _islandButton, _crateText, _crate, _producedResource, _producedResources,
           _geolocation)

protected:
    void OnCreated() override;
    void OnActivated() override;

private:
    void SetAvailable();
    void SetResources();
    void SetChest();

    Ref<GameLevel> _gameLevel;
    Ref<Button> _islandButton;
    Ref<Text> _crateText;
    Ref<SceneObject> _crate;
    std::vector<ProducedResource> _producedResource;    // one for each item at least
    Ref<SceneObject> _producedResources;
    Ref<SceneObject> _geolocation;    // the player is here
};
