#pragma once
// A QR code for a short text, as a bitmap file.

#include <string>

namespace practice {

std::string qrPicture(const std::string& text);  // empty if the text is too long

}  // namespace practice
