/*
 * Announces the opening of the task pass, with three prize icons and a go button.
 */
import { prizeIcons, taskPassAnnouncementWindow } from '../../../../kit/task-pass';

export const taskPassOpeningView = taskPassAnnouncementWindow(
  'main_line_open_panel_view',
  { title: 'pass_daily', role: 'grape', npc: 'npc3', go: 'main_bp_open_go' },
  ...prizeIcons('high-voltage', 'gem-stone', 'wrapped-gift'),
);
