#pragma once

// One step of the eased glide that lists and small creatures share: a quarter of the way that is left.
// `frac` carries the sixteenths of a pixel, so that the glide arrives exactly.
inline void glide(int& shown, int target, int& frac) {
  if (shown == target) return;
  const int step = frac + (target - shown) * 4;
  shown += step >> 4;
  frac = step & 15;
}
