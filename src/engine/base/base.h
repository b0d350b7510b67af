#pragma once
// Includes what every folder uses. None of it is thread-safe, unless its own header says so.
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
