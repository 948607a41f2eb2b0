/*
 * Builds lists by copying a hand-made row, and lays unseen covers over a screen. RefreshList in
 * the header calls MakeRows, hands each copy to the refresher and only then calls Show, so no row
 * is seen half filled. The blockers build on one another: the plain one gets a button that
 * destroys it, and the awaitable one adds an answer to that button.
 */
#include "Plugins/TavrikTech/UI/UIUtils.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Control.h"

using UIUtilsItem = UIUtils::UIUtilsItem;

COMPONENT(UIUtilsItem)

namespace {

constexpr int BlockerOrder = 30000;    // above everything

/// Answers for the tap that will not come.
Sequence CancelSequence(Answer<bool> cancellation, Ref<SceneObject> blocker, Answer<bool> removed) {
    co_await cancellation;
    Destroy(blocker);
    removed.Give(true);
}

}    // namespace

std::vector<Ref<UIUtilsItem>> UIUtils::MakeRows(SceneObject& row, int count, std::vector<Ref<Object>> references,
                                                bool destroyInstancesOnly) {
    // Checked before anything is destroyed, so a bad count leaves the old list standing.
    if (count < 0) throw std::invalid_argument("a list of " + std::to_string(count) + " rows");
    SceneObject& container = *row.Parent();
    const std::vector<SceneObject*> children = container.Children();
    for (SceneObject* child : children) {
        if (child == &row || (destroyInstancesOnly && !child->Get<UIUtilsItem>())) continue;
        child->SetActive(false);    // whoever counts rows now finds only the new ones
        Destroy(child);
    }

    // Copies made from a row that is off are off too, until Show.
    row.SetActive(false);
    // Sits on the row just for the copying, so that in each copy the references lead to that
    // copy's own parts.
    auto& marker = row.Add<UIUtilsItem>();
    marker.Objects = std::move(references);
    std::vector<Ref<UIUtilsItem>> copies;
    for (int i = 1; i <= count; ++i) {
        UIUtilsItem& copy = Instantiate(marker, &container);
        copy.sceneObject().SetName(row.Name() + " " + std::to_string(i));
        copies.push_back(copy);
    }
    // A marker left here would be joined by a second one at the next refresh.
    DestroyNow(marker);
    return copies;
}

void UIUtils::Show(const Ref<UIUtilsItem>& copy) {
    // The refresher may have destroyed its copy.
    if (copy) copy->sceneObject().SetActive(true);
}

SceneObject& UIUtils::CreateBlocker(const Component& target) {
    const Canvas& nearest = *target.GetInParents<Canvas>();
    SceneObject& blocker = SceneObject::Create("Blocker", &nearest.Root().sceneObject());
    auto& rect = blocker.Add<Rect>();
    // Anchored to all corners with no extra size, it fills the root canvas.
    rect.SetAnchors({0, 0}, {1, 1});
    rect.SetSizeDelta({0, 0});
    auto& canvas = blocker.Add<Canvas>();
    canvas.SetOverridesSorting(true);
    canvas.SetSortingLayer(nearest.SortingLayer());
    canvas.SetSortingOrder(BlockerOrder);
    blocker.Add<Image>().SetColor({0, 0, 0, 0});
    blocker.Add<Raycaster>();
    return blocker;
}

SceneObject& UIUtils::CreateBlocker(const Component& target, Ref<Button>& button) {
    SceneObject& blocker = CreateBlocker(target);
    button = blocker.Add<Button>();
    button->clicked.Add(&blocker, [&blocker] { Destroy(blocker); });
    return blocker;
}

Answer<bool> UIUtils::CreateBlockerAsync(const Component& target, Answer<bool> cancellation) {
    Ref<Button> button;
    SceneObject& blocker = CreateBlocker(target, button);
    Answer<bool> removed;
    button->clicked.Add(&blocker, [removed]() mutable { removed.Give(true); });
    // Runs on the blocker, so the wait for a cancellation ends when a tap removes it.
    Run(CancelSequence(cancellation, blocker, removed), &blocker);
    return removed;
}
