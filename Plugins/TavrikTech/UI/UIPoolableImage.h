#pragma once
#include "Engine/Core/Math.h"
#include "Plugins/TavrikTech/Pooling/PoolableBehaviour.h"

class Image;

/// A picture that flies over the screen for a moment. Its colour comes back with it; all else is up to the next user.
class UIPoolableImage : public PoolableBehaviour {
public:
    const Ref<::Image>& Image() const { return _image; }
    /// Where a point of the world is seen: pixels, and its distance.
    static Vector3 GetScreenPosition(Vector3 worldPosition);

    FIELDS(PoolableBehaviour)

protected:
    void OnCreated() override;
    void OnUnspawn() override;

private:
    Ref<::Image> _image;
    Color _originalColor;
};
