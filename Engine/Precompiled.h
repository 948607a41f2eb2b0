#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "Engine/Core/ClassInfo.h"
#include "Engine/Core/WiredEvent.h"
