/*
 * Builds a task and wraps its name and detail into lines once, each in its own font, 20 pixels
 * narrower than the panel's standard width, which has to be set before.
 */
#include "world/tasks/task.h"

#include <utility>

#include "graphics/text_font.h"
#include "panel/panel_screen.h"

Task::Task(int taskId, int step, const std::string& name, const std::string& detail,
           std::vector<std::string> subNames, std::vector<int> counts, int count,
           std::vector<std::string> contentInfo)
    : taskId(taskId),
      step(step),
      nameLines(TextFont::mediumBrown().splitToWidth(name, PanelScreen::shared().standardWidth - 20)),
      detailLines(TextFont::smallDarkGreen().splitToWidth(detail, PanelScreen::shared().standardWidth - 20)),
      subNames(std::move(subNames)),
      contentInfo(std::move(contentInfo)),
      counts(std::move(counts)),
      count(count) {}
