#pragma once
// A QR code for a short text, as a bitmap file.

#include <string>

namespace practice {

std::string qrPicture(const std::string& text);  // at most 106 bytes; the rest is left out

}  // namespace practice
