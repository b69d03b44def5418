import { BuildModel } from '../../config/models';
import { withoutCountingAsPlay } from '../../core/acts';
import { type Point, registered } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { AnswerViewController } from '../../ui/answer-view-controller';
import type { MigrateView } from './migrate-view';

/**
 * Refunds players who built in an older kind of rooms: they get back the stars that they had spent
 * there.
 */
@registered('MigrateViewController')
export class MigrateViewController extends AnswerViewController<MigrateView, true> {
  /**
   * Returns the number of stars that the player gets back: the price of everything that was built
   * in the player's room and in all rooms before it. Returns 0 if they were already granted.
   */
  calculateCostBuildCoins(): number {
    const { id, unlockObjects, migrated } = PlayerManager.instance.userData.roomData;
    if (migrated || !id) return 0;
    return BuildModel.modelsArray
      .filter((row) => row.belongArea < Number(id) || unlockObjects.includes(row.id))
      .reduce((sum, { unlockMagicnum }) => sum + unlockMagicnum, 0);
  }

  /**
   * Opens the dialog in which the player gets the refunded stars. If the dialog can't be shown, the
   * stars are granted without it. Resolves when the player has them.
   */
  async migrate(): Promise<void> {
    const hasTaken = await this.ask(undefined);
    if (!hasTaken) this.grantStarsAndClose({ x: 0, y: 0 });
    this.destroyView();
  }

  /**
   * Pays the refund and closes the dialog. The stars are saved together with the mark `migrated`,
   * so that nobody gets them twice.
   */
  grantStarsAndClose(from: Point): void {
    const { userData, userResData } = PlayerManager.instance;
    const stars = this.calculateCostBuildCoins();
    userData.roomData.migrated = true;
    withoutCountingAsPlay(() =>
      userResData.addResource(ResourceType.Star, stars, { startWorldPoint: from }),
    );
    PlayerManager.sync();
    this.closeWithAnswer(true);
  }
}
