#pragma once
#include "Engine/Scene/Component.h"

class Button;

template <class T>
concept EngineObject = std::derived_from<T, Object>;
template <class T>
concept ListRefresher = !EngineObject<T>;
template <class T>
concept ListData = requires(const T& data) {
    std::size(data);
};

/// What many screens need: lists, and a way to hold back all fingers.
class UIUtils {
    struct Nothing {
        void operator()(auto&&...) const {}
    };

public:
    // Lists. One row is made by hand; it hides, and each item gets a copy of it, called "Row 1" and so on. The
    // refresher gets the copy's own counterparts of the parts of the row that it names:
    //
    //     UIUtils::RefreshList(*_row, meals, *_icon, *_label, [](Image& icon, Text& label, const Meal& meal, int) {
    //         icon.SetSprite(meal.Icon);
    //         label.SetText(meal.Name);
    //     });
    //
    // Everything else beside the row goes, or with `destroyInstancesOnly` only the copies made before.

    template <EngineObject TObj, ListRefresher Refresher = Nothing>
    static void RefreshList(SceneObject& row, int count, TObj& templateObject, Refresher refresher = {},
                            bool destroyInstancesOnly = false) {
        const std::vector<Ref<UIUtilsItem>> copies = MakeRows(row, count, {templateObject}, destroyInstancesOnly);
        for (int i = 0; i < count; ++i) {
            refresher(copies[std::size_t(i)]->template Part<TObj>(0), i);
            Show(copies[std::size_t(i)]);
        }
    }
    /// The row is the object of this component.
    template <ListData List, std::derived_from<Component> TObj, ListRefresher Refresher = Nothing>
    static void RefreshList(TObj& templateComponent, const List& dataList, Refresher refresher = {},
                            bool destroyInstancesOnly = false) {
        Refresh(templateComponent.sceneObject(), dataList, refresher, destroyInstancesOnly, templateComponent);
    }
    template <ListData List, EngineObject TObj, ListRefresher Refresher = Nothing>
    static void RefreshList(SceneObject& row, const List& dataList, TObj& templateObject, Refresher refresher = {},
                            bool destroyInstancesOnly = false) {
        Refresh(row, dataList, refresher, destroyInstancesOnly, templateObject);
    }
    template <ListData List, EngineObject TObj1, EngineObject TObj2, ListRefresher Refresher = Nothing>
    static void RefreshList(SceneObject& row, const List& dataList, TObj1& templateObject1, TObj2& templateObject2,
                            Refresher refresher = {}, bool destroyInstancesOnly = false) {
        Refresh(row, dataList, refresher, destroyInstancesOnly, templateObject1, templateObject2);
    }
    template <ListData List, EngineObject TObj1, EngineObject TObj2, EngineObject TObj3,
              ListRefresher Refresher = Nothing>
    static void RefreshList(SceneObject& row, const List& dataList, TObj1& templateObject1, TObj2& templateObject2,
                            TObj3& templateObject3, Refresher refresher = {}, bool destroyInstancesOnly = false) {
        Refresh(row, dataList, refresher, destroyInstancesOnly, templateObject1, templateObject2, templateObject3);
    }
    template <ListData List, EngineObject TObj1, EngineObject TObj2, EngineObject TObj3, EngineObject TObj4,
              ListRefresher Refresher = Nothing>
    static void RefreshList(SceneObject& row, const List& dataList, TObj1& templateObject1, TObj2& templateObject2,
                            TObj3& templateObject3, TObj4& templateObject4, Refresher refresher = {},
                            bool destroyInstancesOnly = false) {
        Refresh(row, dataList, refresher, destroyInstancesOnly, templateObject1, templateObject2, templateObject3,
                templateObject4);
    }

    // Blockers. Something unseen covers the screen that the target is on, and no finger reaches what lies below.

    /// Stays until it is destroyed; switching it off lets fingers through meanwhile.
    static SceneObject& CreateBlocker(const Component& target);
    /// Goes at the first tap, which `button` tells.
    static SceneObject& CreateBlocker(const Component& target, Ref<Button>& button);
    /// Goes at the first tap or once cancelled, and then answers.
    static Answer<bool> CreateBlockerAsync(const Component& target, Answer<bool> cancellation = {});

    /// Marks the copies of a row, and carries what their refresher asked for.
    class UIUtilsItem : public Component {
    public:
        std::vector<Ref<Object>> Objects;

        template <class T>
        T& Part(std::size_t index) const {
            return dynamic_cast<T&>(*Objects[index]);
        }

        FIELDS(Component, Objects)
    };

private:
    /// The copies are still switched off.
    static std::vector<Ref<UIUtilsItem>> MakeRows(SceneObject& row, int count, std::vector<Ref<Object>> references,
                                                  bool destroyInstancesOnly);
    static void Show(const Ref<UIUtilsItem>& copy);

    template <class List, class Refresher, class... TObjs>
    static void Refresh(SceneObject& row, const List& dataList, Refresher& refresher, bool destroyInstancesOnly,
                        TObjs&... templateObjects) {
        const auto copies =
            MakeRows(row, int(std::size(dataList)), {Ref<Object>(templateObjects)...}, destroyInstancesOnly);
        int index = 0;
        for (const auto& data : dataList) {
            const Ref<UIUtilsItem>& copy = copies[std::size_t(index)];
            [&]<std::size_t... I>(std::index_sequence<I...>) {
                refresher(copy->template Part<TObjs>(I)..., data, index);
            }(std::index_sequence_for<TObjs...>());
            Show(copy);
            ++index;
        }
    }
};
