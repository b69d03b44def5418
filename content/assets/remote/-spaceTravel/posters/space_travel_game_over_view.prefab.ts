/*
 * Announces the end of the space event, in the look that its windows share.
 */
import { eventAnnouncementWindow } from '../../../../kit';
import { spaceLook } from '../../../../kit/space';

export const spaceTravelGameOverView = eventAnnouncementWindow(
  'space_travel_game_over_view',
  spaceLook,
  {
    title: 'space_over_title',
    button: 'space_over_ok',
  },
);
