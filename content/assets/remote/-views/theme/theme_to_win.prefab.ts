import { card, icon, label, sprite } from '../../../../kit';

/** Shown in place of a board theme that the player can still get from a live event. */
export const themeToWin = card(
  'theme_to_win',
  { width: 192, height: 214, tint: 'grape' },
  sprite(
    'disc',
    'disc',
    { y: 22, width: 150, height: 150, color: '#D9CAEC' },
    icon('prize', 'wrapped-gift', 84),
    sprite('lock', 'badge/lock', { x: 52, y: -52, scale: 1.2 }),
  ),
  label('name', { text: 'theme_to_win', size: 26, look: 'soft', y: -78, width: 170 }),
);
