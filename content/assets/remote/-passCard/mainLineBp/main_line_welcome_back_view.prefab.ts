/*
 * Welcomes a returning player to the task pass with the icons of today's tasks.
 */
import { taskPassAnnouncementWindow, todaysTaskIcons } from '../../../../kit/task-pass';

export const taskPassWelcomeBackView = taskPassAnnouncementWindow(
  'main_line_welcome_back_view',
  { title: 'main_bp_welcome_title', role: 'honey', npc: 'npc2', go: 'main_bp_see_tasks' },
  ...todaysTaskIcons(),
);
