#pragma once
#include "Plugins/TavrikTech/Pooling/PoolableBehaviour.h"

class Model;

/// Shows any model for a while: an item on its way, a meal on a table. GameResources has the template;
/// call Spawn on it.
class PoolableObject : public PoolableBehaviour {
public:
    PoolableObject& Spawn(const std::string& model, Vector3 position, const Quaternion& rotation,
                          SceneObject* parent = nullptr);
    void Preload(int count);
    /// Before the island that they stand on goes.
    static void UnspawnAll();

    /// "Models/Items/Wood"
    const std::string& Model() const;

    FIELDS(PoolableBehaviour, _model)

protected:
    void OnSpawn() override;
    void OnUnspawn() override;

private:
    Ref<::Model> _model;
};
