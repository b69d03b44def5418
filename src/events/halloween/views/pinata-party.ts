import { AudioPath } from '../../../core/audio-path';
import { i18nManager } from '../../../core/i18n-manager';
import { fade, Label, type Node, type Point, type Tween, tween, tweens } from '../../../engine';
import type { pbMsg } from '../../../protocol/messages';
import { ChildView, playSoundIfOnlyWindow, pulseOnce } from '../../../ui';
import { displayNameOf } from '../../../ui/decorate/player-name';
import { showFace } from '../../common/match/racer-face';

/** Distance between the figures of two neighbouring places. */
const GAP = 128;
/** Seconds that a rival's hammer flies (THROW), and that a change of places takes (SWAP). */
const THROW = 0.3;
const SWAP = 0.4;
/**
 * Maximum number of throws that show one rival's hits, even if there were many more hits while the
 * player was away.
 */
const MAX_THROWS = 4;

/** The figure of one member of the group. */
class Guest {
  member: pbMsg.Rank | null = null;
  /** The member's hits that the screen has shown so far. The member may have more. */
  hits = 0;
  place = -1;
  isThrowing = false;
  hitsPerThrow = 1;
  private walk: Tween | null = null;

  constructor(readonly node: Node) {}

  get unshownHits(): number {
    return (this.member?.value ?? 0) - this.hits;
  }

  part(path: string): Node {
    return this.node.child(path);
  }

  showHitCount(hits: number): void {
    this.hits = hits;
    this.part('figure/count/hits').component(Label).string = String(hits);
  }

  /**
   * Moves the figure to a place, counted from 0. A member who gains a place leaps over the one who
   * loses it.
   */
  moveToPlace(place: number, places: number): void {
    const { node, place: before } = this;
    const x = GAP * (place - (places - 1) / 2);
    // The figure may be in the middle of a leap.
    const from = { x: node.x, y: node.y };
    const leap = place < before ? 70 : -14;
    this.place = place;
    for (const [index, medal] of this.part('figure/medals').children.entries()) {
      fade(medal, index === place);
    }
    this.walk?.stop();
    if (before < 0) node.setPosition(x, 0);
    else {
      const step = (share: number) => {
        const y = (from.y + 4 * leap * share) * (1 - share);
        node.setPosition(from.x + (x - from.x) * share, y);
      };
      this.walk = tween(node).animate(SWAP, step, { easing: 'sineInOut' }).start();
    }
  }
}

interface PartyHost {
  /** Returns the point to which the hammers fly, in world coordinates. */
  target(): Point;
  /**
   * Called when a rival's hammer has hit the pinata. `side` is 1 if it came from the left, and -1
   * from the right.
   */
  onLanded(side: number): void;
}

/**
 * Shows the five players in the order of their ranks. If rivals have hit the pinata since the
 * player last looked, their hammers are thrown one after the other.
 */
export class PinataParty extends ChildView {
  private guests: Guest[] = [];
  private turn = 0;

  /** The caller keeps `shownHits`, so that the numbers survive when the screen is closed. */
  constructor(
    private readonly shownHits: Map<string, number>,
    private readonly host: PartyHost,
  ) {
    super();
  }

  get totalShownHits(): number {
    return this.guests.reduce((sum, { member, hits }) => sum + (member ? hits : 0), 0);
  }
  /** The player's place as it is shown, starting at 0. */
  get ownPlaceIndex(): number {
    return this.guests[0]?.place ?? -1;
  }

  protected override onInit(): void {
    this.guests = this.node.children.map((node) => new Guest(node));
    this.loopCall(0.7, 0.26, () => this.throwNextHammer());
  }

  /** Shows the members of the group. The first one is the player, whose hits appear at once. */
  showGroup(members: readonly pbMsg.Rank[]): void {
    for (const [index, guest] of this.guests.entries()) {
      const member = members[index] ?? null;
      if (member && member.userId !== guest.member?.userId)
        this.showNewMember(guest, member, index);
      guest.member = member;
      fade(guest.node, member !== null);
      guest.hitsPerThrow = Math.max(Math.ceil(guest.unshownHits / MAX_THROWS), guest.hitsPerThrow);
    }
    const [own] = this.guests;
    if (own?.member) own.showHitCount(own.member.value);
    this.moveFiguresByRank();
  }

  /** Puts the crown on the member who has broken the pinata. */
  crownBreaker(isBroken: boolean): void {
    for (const guest of this.guests) {
      fade(guest.part('figure/crown'), isBroken && guest.member?.extraParam === '1');
    }
  }

  hopOwnFigure(): void {
    const [own] = this.guests;
    if (own) pulseOnce(own.part('figure'));
  }

  private showNewMember(guest: Guest, member: pbMsg.Rank, index: number): void {
    guest.place = -1;
    guest.hitsPerThrow = 1;
    guest.showHitCount(this.shownHits.get(member.userId) ?? 0);
    showFace(guest.part('figure/face'), member);
    guest.part('name').component(Label).string =
      index === 0 ? i18nManager.getLabel('halloween_me') : displayNameOf(member);
    tween(guest.node.setScale(0))
      .delay(0.06 * index)
      .to(0.26, { scale: 1 }, { easing: 'backOut' })
      .start();
  }

  /** Throws the hammer of the next rival with hits to show. */
  private throwNextHammer(): void {
    for (let tries = 0; tries < this.guests.length; tries++) {
      const guest = this.guests[this.turn++ % this.guests.length];
      if (!guest?.member || guest.isThrowing || guest.unshownHits <= 0) continue;
      this.throwHammer(guest, guest.member.userId);
      return;
    }
  }

  private throwHammer(guest: Guest, userId: string): void {
    const hammer = guest.part('hammer');
    const side = guest.node.x > 0 ? -1 : 1;
    const { x, y } = guest.node.toLocal(this.host.target());
    guest.isThrowing = true;
    pulseOnce(guest.part('figure'));
    tweens.stopAllOf(hammer);
    Object.assign(hammer.setPosition(0, 30), { active: true, angle: 0 });
    tween(hammer)
      .to(THROW, { x, y, angle: -540 * side }, { easing: 'sineOut' })
      .call(() => {
        guest.isThrowing = hammer.active = false;
        if (guest.member?.userId !== userId) return;
        guest.showHitCount(guest.hits + Math.min(guest.hitsPerThrow, guest.unshownHits));
        if (guest.unshownHits === 0) guest.hitsPerThrow = 1;
        this.shownHits.set(userId, guest.hits);
        this.moveFiguresByRank();
        this.host.onLanded(side);
      })
      .start();
  }

  private moveFiguresByRank(): void {
    const [own] = this.guests;
    const tieRank = (guest: Guest) => (guest === own ? 0 : (guest.member?.rankId ?? 0));
    const ranked = this.guests
      .filter(({ member }) => member)
      .sort((a, b) => b.hits - a.hits || tieRank(a) - tieRank(b));
    for (const [place, guest] of ranked.entries()) {
      if (place === guest.place) continue;
      if (guest === own && guest.place >= 0) {
        playSoundIfOnlyWindow(place < guest.place ? AudioPath.SFX_DINGDONG : AudioPath.SFX_TISHI);
      }
      guest.moveToPlace(place, ranked.length);
    }
  }
}
