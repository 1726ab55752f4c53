#pragma once

#include <cstdint>
#include <string>

// The scoreboard of a battle between two teams.
struct BattleInfo {
  BattleInfo(bool hideBar, int mapId, std::string leftName, std::string rightName, int maxScore,
             int durationSeconds);

  void setScores(bool hideBar, int left, int right);
  void setMarks(bool hideBar, int left, int right);
  void setDuration(bool hideBar, int seconds);  // from now on

  bool hideBar;
  int mapId;
  std::string leftName, rightName;
  int maxScore;  // fills a bar; at least 1
  int durationSeconds;
  int64_t startTime;
  int leftScore = 0, rightScore = 0;
  int leftColour = 4, rightColour = 6;
  int marksPerSide = 1, leftMarks = 0, rightMarks = 0;
};
