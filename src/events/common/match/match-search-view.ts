import { Node, tween } from '../../../engine';
import { decorations } from '../../../player/decoration-catalog';
import { ChildView } from '../../../ui';
import { playerAsRacer, showFace } from './racer-face';

/** Seconds between two changes of a face, and between two search requests. */
const SHUFFLE = 0.16;
const SEARCH_GAP = 2;

/**
 * The view for prefabs that were made with the kit's `matchSearch`. It shows the player's face, and
 * free seats in which the faces of possible opponents change quickly.
 */
export class MatchSearchView extends ChildView {
  private readonly parts = this.needs({ search_seats: Node, search_lens: Node });
  private turn = 0;

  /**
   * While this view is visible, `search` is called every few seconds to ask the server for a match.
   * The polling loop asks less often.
   */
  constructor(private readonly search: () => unknown) {
    super();
  }

  protected override onInit(): void {
    const [own] = this.parts.search_seats.children;
    if (own) showFace(own, playerAsRacer());
    tween(this.parts.search_lens)
      .by(0.6, { x: 16, angle: -14 }, { easing: 'sineInOut' })
      .by(0.6, { x: -16, angle: 14 }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
    this.loopCall(
      SHUFFLE,
      SHUFFLE,
      () => this.node.activeInHierarchy && this.changeFaceInNextSeat(),
    );
    this.loopCall(SEARCH_GAP, SEARCH_GAP, () => this.node.activeInHierarchy && this.search());
  }

  /**
   * Shows another face in the seat of one possible opponent. The next call changes the next seat.
   */
  private changeFaceInNextSeat(): void {
    const seats = this.parts.search_seats.children;
    const seat = seats[1 + (this.turn % (seats.length - 1))];
    if (!seat) return;
    const { free } = decorations.avatarId;
    const systemAvatar = free[(this.turn * 3 + Math.floor(this.turn / free.length)) % free.length];
    this.turn++;
    const [avatarBox] = decorations.avatarBoxId.free;
    showFace(seat, {
      userId: '?',
      systemAvatar: systemAvatar ?? free[0],
      avatarUrl: '',
      avatarBox,
    });
    tween(seat).by(0.07, { y: 8 }).by(0.07, { y: -8 }).start();
  }
}
