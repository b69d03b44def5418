import type { BoardType } from '../../board/model/game-board-define';
import type { StripViewKind } from '../../tasks/ports';
import { passOf } from '../model/pass-card-controller';
import type { PassName } from '../model/pass-settings';

/** The card of a pass in the strip of a board: `scope.add(strip.entrances, passEntrance(…))`. */
export const passEntrance = (name: PassName, board: BoardType): StripViewKind => ({
  prefab: `remote/-passCard/entrance/${name}`,
  isValid: (shown) => shown === board && passOf(name).isValid,
  async load() {
    const { PassEntranceView } = await import('./pass-entrance-view');
    return class extends PassEntranceView {
      protected readonly pass = passOf(name);
    };
  },
});
