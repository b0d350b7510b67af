#pragma once
// What every folder uses. Game state belongs to the main thread; nothing here locks unless it says so.
#include <cstdint>
#include <string>
#include <string_view>

#include "base/MyVector.h"
#include "base/array.h"
#include "base/environment.h"
#include "base/guard.h"
#include "base/math.h"
#include "base/random.h"
#include "base/ref.h"
#include "base/text.h"
#include "base/value.h"
