#pragma once
#include <vector>

#include "Engine/Scene/Component.h"

/// A list on a screen. It grows with what there is to show and never shrinks: rows that are not needed are switched
/// off. The first one is the template itself. UIUtils::RefreshList is for those that are made anew each time.
template <class T>
class Rows {
public:
    /// Switched on, and made if nobody has needed it before. Ask for them in order.
    T& Show(std::size_t index, const Ref<T>& original) {
        if (index == _rows.size()) {
            _rows.emplace_back(index == 0 ? *original : Instantiate(*original, original->sceneObject().Parent().Get()));
        }
        T& row = *_rows[index];
        row.sceneObject().SetActive(true);
        return row;
    }
    void HideFrom(std::size_t index) const {
        for (; index < _rows.size(); ++index) _rows[index]->sceneObject().SetActive(false);
    }

private:
    std::vector<Ref<T>> _rows;
};
