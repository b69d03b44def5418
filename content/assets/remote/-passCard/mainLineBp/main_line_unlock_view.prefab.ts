/*
 * Announces new daily tasks, and shows the icons of today's tasks.
 */
import { taskPassAnnouncementWindow, todaysTaskIcons } from '../../../../kit/task-pass';

export const newDailyTasksView = taskPassAnnouncementWindow(
  'main_line_unlock_view',
  { title: 'main_bp_unlock_title', role: 'sky', npc: 'npc3', go: 'main_bp_see_tasks' },
  ...todaysTaskIcons(),
);
