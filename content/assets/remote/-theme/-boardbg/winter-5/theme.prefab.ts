/*
 * Shows the winter mountains behind the board, at the picture's own size.
 */
import { sprite } from '../../../../../kit';

export const winterTheme = sprite('theme', 'remote/-theme/-boardbg/winter-5/backdrop', {
  ...{ width: 900, height: 1760 },
  components: [['Backdrop']],
});
