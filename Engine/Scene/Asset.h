#pragma once
#include <string>

#include "Engine/Core/ClassInfo.h"

/// Something authored that many refer to: an item, a sound, a set of rules. One content file each.
class Asset : public Object {
public:
    /// The last part of its path: "Wood" for Items/Wood.
    const std::string& Name() const { return _name; }
    const std::string& Path() const { return _path; }

    FIELDS(Object)

protected:
    /// All fields have been read, and what they refer to exists.
    virtual void OnLoaded() {}

private:
    friend class ContentFiles;
    std::string _name, _path;
};
