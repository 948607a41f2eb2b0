#pragma once
#include <unordered_map>

#include "Plugins/TavrikTech/Utils/Singleton.h"
#include "Scripts/Game/Items/DataAsset.h"

class CardData;
class CrewmateData;
class GameLevel;
class ItemData;
class ItemObject;
class MealData;
class PoolableObject;
class PoolableParticleFX;
class Shader;
class Sprite;
class UIPoolableImage;
enum class CrewmateStatRating;

/// The registry of all that is authored: what a save names by id is found here.
/// Content/Moulds/[GAME-RESOURCES] lists it.
class GameResources : public Singleton<GameResources> {
public:
    static constexpr SingletonOptionsAttribute SingletonOptions{"GAME-RESOURCES", true};

    const std::vector<Ref<GameLevel>>& Levels() const { return _levels; }
    /// In the order in which they are played.
    const std::vector<Ref<GameLevel>>& ExpeditionLevels() const { return _expeditionLevels; }
    const Ref<GameLevel>& HUBLevel() const { return _hubLevel; }
    const std::vector<Ref<CrewmateData>>& Crewmates() const { return _crewmateDatas; }
    const std::vector<Ref<ItemData>>& ItemDatas() const { return _itemDatas; }
    const std::vector<Ref<MealData>>& MealDatas() const { return _mealDatas; }
    /// The authored ones, then those of the crewmates and the meals.
    const std::vector<Ref<CardData>>& CardDatas() const { return _allCards; }

    const Ref<Sprite>& CoinSprite() const { return _coinSprite; }
    // Templates of what appears in the world.
    const Ref<::PoolableObject>& PoolableObject() const { return _poolableObject; }
    const Ref<::ItemObject>& ItemObject() const { return _itemObject; }
    const Ref<PoolableParticleFX>& WoodCuttingFX() const { return _woodCuttingFX; }
    const Ref<PoolableParticleFX>& MiningFX() const { return _miningFX; }
    const Ref<PoolableParticleFX>& RockDestroyFX() const { return _rockDestroyFX; }
    const Ref<PoolableParticleFX>& SplashFX() const { return _splashFX; }
    const Ref<PoolableParticleFX>& BuildingFX() const { return _buildingFX; }
    const Ref<UIPoolableImage>& PoolableImage() const { return _poolableImage; }
    // Of characters, while they are whole and while they fade.
    const Ref<Shader>& ToonShader() const { return _toonShader; }
    const Ref<Shader>& AlphaToonShader() const { return _alphaToonShader; }

    const Color& FatiguedTextColor() const { return _fatiguedTextColor; }
    const Color& GetCrewmateStatRatingColor(CrewmateStatRating rating) const {
        return _crewmateStatRatingColors.at(std::size_t(rating));
    }

    /// Throws std::invalid_argument if there is one of the same id.
    void RegisterData(IData& data);
    bool ContainsData(const std::string& id) const { return _dataTable.contains(id); }
    /// Empty if there is none of this id and type.
    template <class TData>
    Ref<TData> GetData(const std::string& id) const {
        const auto found = _dataTable.find(id);
        return found == _dataTable.end() ? nullptr : dynamic_cast<TData*>(found->second.Get());
    }

    FIELDS(Singleton<GameResources>, _levels, _crewmateDatas, _itemDatas, _mealDatas, _cardDatas, _poolableObject,
           _itemObject, _woodCuttingFX, _miningFX, _rockDestroyFX, _splashFX, _buildingFX, _poolableImage, _coinSprite,
           _fatiguedTextColor, _crewmateStatRatingColors, _toonShader, _alphaToonShader)

protected:
    bool DontInstantiate() const override { return true; }
    void OnAwake() override;

private:
    std::vector<Ref<GameLevel>> _levels;
    std::vector<Ref<CrewmateData>> _crewmateDatas;
    std::vector<Ref<ItemData>> _itemDatas;
    std::vector<Ref<MealData>> _mealDatas;
    std::vector<Ref<CardData>> _cardDatas;
    Ref<::PoolableObject> _poolableObject;
    Ref<::ItemObject> _itemObject;
    Ref<PoolableParticleFX> _woodCuttingFX, _miningFX, _rockDestroyFX, _splashFX, _buildingFX;
    Ref<UIPoolableImage> _poolableImage;
    Ref<Sprite> _coinSprite;
    Color _fatiguedTextColor;
    std::vector<Color> _crewmateStatRatingColors;    // F to S
    Ref<Shader> _toonShader, _alphaToonShader;

    std::unordered_map<std::string, Ref<IData>> _dataTable;
    std::vector<Ref<GameLevel>> _expeditionLevels;
    Ref<GameLevel> _hubLevel;
    std::vector<Ref<CardData>> _allCards;
};
