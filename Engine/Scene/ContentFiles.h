#pragma once
#include <string>
#include <string_view>

#include "Engine/Scene/Asset.h"

/// Reads content files and keeps what came of them. The game calls Content.
class ContentFiles {
public:
    /// Reads the palette and the layers.
    static void Start();
    static void Close();

    static Object& Load(const std::string& path);
    /// The parsed text of a file, for rooms with a format of their own.
    static const Data& Text(const std::string& path);
    /// Empty if there is none.
    static std::string PathOf(std::string_view path, std::string_view ending);

    struct State;
    static State& Now();

private:
    static const ClassInfo* AssetClass(const Data& text);
    static Object& LoadAsset(const std::string& path, const Data& text, const ClassInfo& info);
    static Object& LoadTemplate(const std::string& path, const Data& text);
};
