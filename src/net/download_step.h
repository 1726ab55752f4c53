#pragma once

// What a client asks for when it downloads pictures, or songs.
struct DownloadStep {
  enum : int { COUNT = 1, FILES = 2, DONE = 3, SONGS = 4 };
};
