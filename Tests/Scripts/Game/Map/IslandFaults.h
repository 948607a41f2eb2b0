#pragma once
#include <string>
#include <vector>

class GameLevel;

/// What is wrong with how an island is furnished. Each fault is a sentence that says what and where.
std::vector<std::string> FaultsOf(const GameLevel& island);
