#pragma once
#include <set>
#include <string>
#include <vector>

class GameLevel;
class SceneObject;

/// What is wrong with how an island is furnished. Each fault is a sentence that says what and where.
std::vector<std::string> FaultsOf(const GameLevel& island);

/// The ids of all items that can be gathered from it, or from something on it.
std::set<std::string> SuppliesOf(const SceneObject& object);
