/*
 * Shows one row for each place, with its prize, its medal and the racer who finished there. The
 * prizes and medals are filled in once in `onInit`, while `onOpen` redraws what depends on the
 * race. The same window serves a player who is still racing and one who has finished, and the
 * local `place` tells the two apart.
 */
import { AudioPath } from '../../../core/audio-path';
import { i18nManager } from '../../../core/i18n-manager';
import { Label, Node, registered, uiSound } from '../../../engine';
import { GiftBoxGoods } from '../../../store/gift-packs/gift-box-goods';
import { PLButton } from '../../../ui';
import { throwConfetti } from '../../../ui/reward/celebration';
import { EventView } from '../../common/event-view';
import { CandyController } from '../candy-controller';
import { CandyMatchState, LAST_ROOM } from '../candy-define';
import { showMedal, showRacer } from './racer-look';

/** The prizes for the four places, and the racers who have already finished. */
@registered('CandyFinishView')
export class CandyFinishView extends EventView<number> {
  private readonly parts = this.needs({
    cards: Node,
    detail_rank: Label,
    confetti: Node,
    ok_btn: PLButton,
  });
  private readonly candy = CandyController.instance;

  private get rows(): Node[] {
    return this.parts.cards.children.map((place) => place.child('candy_reward_item'));
  }

  protected override onInit(): void {
    super.onInit();
    this.parts.ok_btn.onTouchEnd = () => this.close();
    for (const [index, row] of this.rows.entries()) {
      const goods = this.addChildView(new GiftBoxGoods());
      goods.bindNode(row.child('goods_layer'));
      goods.showGoods(this.candy.getRankRewards(index + 1));
      showMedal(row.child('medals'), index + 1);
    }
  }

  protected override onOpen(roomId: number): void {
    super.onOpen(roomId);
    const { parts, candy } = this;
    // Stays 0 until the player's own race is over. That selects the other headline and leaves out
    // the veils, the confetti and the sound.
    const place = candy.state === CandyMatchState.END ? candy.getSelfRankId() : 0;
    const headline = place ? 'candy_finish_place' : 'candy_finish_ahead';
    parts.detail_rank.string = i18nManager.getLabel(headline, [place]);
    for (const [index, row] of this.rows.entries()) {
      // `rankList` is sorted by place, so index 0 is the leader. If there is no racer for a row,
      // or the racer hasn't reached `LAST_ROOM`, the row shows as vacant.
      const racer = candy.matchRoomData.rankList[index];
      const hasFinished = racer?.value === LAST_ROOM;
      row.child('racer').active = hasFinished;
      row.child('vacant').active = !hasFinished;
      // With place 2, rows 1, 3 and 4 shrink to 0.95 and get a veil, and row 2 keeps its full
      // size.
      const isOfRival = place > 0 && place !== index + 1;
      row.setScale(isOfRival ? 0.95 : 1);
      row.child('veil').active = isOfRival;
      if (hasFinished) showRacer(row.child('racer'), racer);
    }
    // The window with the prizes opens when the server has paid them. The dark background stays
    // until then.
    this.viewOptions.shadeStays = place > 0;
    if (!place) return;
    throwConfetti(parts.confetti);
    uiSound.play(AudioPath.FINAL_RECEIVE);
  }
}
