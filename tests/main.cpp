/*
 * Runs the tests, or writes gallery pictures when --gallery and a further argument are given.
 */
#include <gtest/gtest.h>

#include <string>

#include "gallery/gallery.h"

int main(int argc, char** argv) {
  if (argc > 2 && std::string(argv[1]) == "--gallery")
    return gallery::writePictures(argv[2], argc > 3 ? argv[3] : "");
  testing::InitGoogleTest(&argc, argv);
  return RUN_ALL_TESTS();
}
