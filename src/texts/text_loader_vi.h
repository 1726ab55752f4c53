#pragma once

class TextTable;

// The Vietnamese texts.
class TextLoaderVi {
 public:
  static void fill(TextTable& texts);
};
