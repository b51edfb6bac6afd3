// Colours as the designers write them, "#FF3829", once they were checked where they were loaded. No text is white.
#pragma once
#include "colour.h"
#include "html_colour.h"

inline Colour ColourOf(const QString& text) {
  const std::optional<HtmlColour> colour = HtmlColour::FromText(text);
  return colour ? Colour(colour->red / 255.f, colour->green / 255.f, colour->blue / 255.f) : Colour();
}
