/*
 * Joins a label and its value: "HP" and "120" give "HP: 120".
 */
#pragma once

#include <string>

inline std::string field(const std::string& name, const std::string& value) { return name + ": " + value; }
