#pragma once
#include <string>
#include <string_view>

/// Small settings of this player on this machine, apart from the saved game.
namespace Preferences {

bool Has(std::string_view key);
int GetInt(std::string_view key, int otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);
std::string GetText(std::string_view key, std::string_view otherwise = "");

void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
void SetText(std::string_view key, std::string_view value);
void Delete(std::string_view key);
void DeleteAll();

/// Writes them now. Otherwise they are written when the game pauses or ends.
void Flush();

}    // namespace Preferences
