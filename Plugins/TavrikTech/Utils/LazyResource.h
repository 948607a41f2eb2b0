#pragma once
#include <filesystem>

#include "Engine/Scene/Content.h"

/// Names something in Content/ that is loaded only when it is asked for.
template <class TObject>
class LazyResource {
public:
    explicit LazyResource(std::string objectPath = {}) : _objectPath(std::move(objectPath)) {}

    /// Empty if there is nothing of this kind at the path.
    Ref<TObject> Get() const {
        if (!Content::Exists(_objectPath)) return {};
        return dynamic_cast<TObject*>(Content::Find(_objectPath).FindPart(&IsA<TObject>));
    }
    operator Ref<TObject>() const { return Get(); }
    /// Loads it in the next frame: nothing that is due in this one has to wait.
    Answer<Ref<TObject>> GetAsync() const {
        Answer<Ref<TObject>> answer;
        Run(LoadSequence(*this, answer), nullptr);
        return answer;
    }
    /// The last part of the path.
    std::string ObjectName() const { return std::filesystem::path(_objectPath).filename(); }

    FIELDS(Record, _objectPath)

private:
    static Sequence LoadSequence(LazyResource resource, Answer<Ref<TObject>> answer) {
        co_await NextFrame();
        answer.Give(resource.Get());
    }

    std::string _objectPath;
};
