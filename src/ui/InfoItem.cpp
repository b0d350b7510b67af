/*
 * Fills a text item; the short constructor delegates with style10 and 20 ticks.
 */
#include "ui/InfoItem.h"

#include "platform/mFont.h"

InfoItem::InfoItem(std::string text) : InfoItem(std::move(text), mFont::style10, 20) {}
InfoItem::InfoItem(std::string text, Ref<mFont> font, int holdTicks)
    : text(std::move(text)), font(std::move(font)), holdTicks(holdTicks) {}
