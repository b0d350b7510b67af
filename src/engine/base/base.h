#pragma once
// Includes the most used headers of this folder. Only one thread may use a list, an array or a Ref at a time.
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
