/*
 * Shows the summer beach behind the board, at the picture's own size.
 */
import { sprite } from '../../../../../kit';

export const summerTheme = sprite('theme', 'remote/-theme/-boardbg/summer-5/backdrop', {
  ...{ width: 900, height: 1760 },
  components: [['Backdrop']],
});
