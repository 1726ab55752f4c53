#pragma once

#include <memory>
#include <vector>

// An update may remove the thing from the list, or add others.
template <class T>
void updateEach(std::vector<std::shared_ptr<T>>& list) {
  for (size_t i = 0; i < list.size();) {
    const std::shared_ptr<T> thing = list[i];
    thing->update();
    if (i < list.size() && list[i] == thing) i++;
  }
}
