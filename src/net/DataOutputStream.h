#pragma once
// Writes stored records.
#include "platform/myWriter.h"

class DataOutputStream : public myWriter {};
