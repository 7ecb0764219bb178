#pragma once

#include <string>

class ListView;

/// Adds a rule to a list as a row of its own, which is as high as its text.
void addRule(ListView& list, const std::string& text);
