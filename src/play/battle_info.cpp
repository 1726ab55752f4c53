/*
 * Keeps the values of a battle's scoreboard; the setters each replace one group of them along with
 * the hide flag.
 */
#include "play/battle_info.h"

#include <algorithm>
#include <utility>

#include "ui/game_canvas.h"

BattleInfo::BattleInfo(bool hideBar, int mapId, std::string leftName, std::string rightName, int maxScore,
                       int durationSeconds)
    : hideBar(hideBar),
      mapId(mapId),
      leftName(std::move(leftName)),
      rightName(std::move(rightName)),
      maxScore(std::max(1, maxScore)),
      durationSeconds(durationSeconds),
      startTime(GameCanvas::instance().timeNow) {}

void BattleInfo::setScores(bool hide, int left, int right) {
  hideBar = hide;
  leftScore = left;
  rightScore = right;
}

void BattleInfo::setMarks(bool hide, int left, int right) {
  hideBar = hide;
  leftMarks = left;
  rightMarks = right;
}

void BattleInfo::setDuration(bool hide, int seconds) {
  hideBar = hide;
  durationSeconds = seconds;
  // The start moves with the duration, else time that has already passed would count against the
  // new one.
  startTime = GameCanvas::instance().timeNow;
}
