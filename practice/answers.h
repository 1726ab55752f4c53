#pragma once

#include <map>
#include <string_view>

#include "practice/request.h"

namespace practice {

struct Visitor;

// What the server does about each request, by the request's name.
using Answer = void (*)(Visitor& visitor, const Request& request);
const std::map<std::string_view, Answer>& answers();

}  // namespace practice
