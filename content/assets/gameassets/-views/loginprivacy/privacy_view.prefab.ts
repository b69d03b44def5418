/*
 * Builds the consent window, in which two pairs of nodes share a place: `message` with `refused`,
 * and the card `promises` with `consent`. The second of each pair starts inactive, so both must
 * not be active together, or they would overlap.
 */
import { ViewLayer } from '../../../../../src/core/framework-enum';
import { button, card, icon, iconOnDisc, label, node, sentence, window } from '../../../../kit';

/**
 * One line of the promises card, with a picture and a sentence. The sentence is centred at 28 and
 * 480 wide, so it starts at -212, which is 10 to the right of the icon's edge at -222.
 */
const promise = (name: string, picture: string, text: string, y: number) =>
  node(
    name,
    { y },
    icon('icon', picture, 56, { x: -250 }),
    sentence('label', { text, size: 27, align: 'left', width: 480, x: 28 }),
  );

/**
 * The first window that new players see. It says what data the game keeps, and asks whether they
 * agree.
 */
export const privacy = window(
  'privacy_view',
  {
    title: 'privacy_title',
    titleWidth: 400,
    width: 690,
    height: 860,
    close: false,
    view: { viewLayer: ViewLayer.Supreme },
  },
  iconOnDisc('halo', 'house-with-garden', { y: 272 }),
  label('message', { text: 'privacy_message', size: 33, width: 600, y: 144 }),
  label('refused', { text: 'privacy_refused', size: 33, width: 600, y: 144, active: false }),
  card(
    'promises',
    { width: 614, height: 256, y: -18 },
    promise('kept', 'memo', 'privacy_kept', 80),
    promise('not_asked', 'locked', 'privacy_not_asked', 4),
    promise('gone', 'wastebasket', 'privacy_gone', -72),
  ),
  card(
    'consent',
    { width: 614, height: 272, y: -22, active: false },
    sentence('paragraph', { size: 23, align: 'left', width: 574, lines: 7, height: 250 }),
  ),
  button('terms_btn', {
    text: 'privacy_read',
    role: 'sky',
    height: 62,
    width: 320,
    icon: 'scroll',
    y: -206,
  }),
  button('refuse_btn', { text: 'privacy_refuse', role: 'sky', x: -150, y: -330 }),
  button('agree_btn', { text: 'privacy_agree', x: 150, y: -330 }),
);
