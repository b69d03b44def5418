import { fade, Node, ScrollView, tween } from '../../../engine';
import { ChildView, PLButton } from '../../../ui';
import { isOwnUserId } from '../../common/match/own-racer';
import { showFace } from '../../common/match/racer-face';
import type { CandyRacer, MatchRoomData } from '../match-room-data';
import { CandyPlayer } from './candy-player';
import { showPrize } from './racer-look';

/** The positions of one, two, three or four racers who share a stop. */
// biome-ignore format: a row for each count
const STANDS = [
  [{ x: 0, y: 0 }],
  [{ x: -66, y: 0 }, { x: 66, y: 0 }],
  [{ x: 0, y: 58 }, { x: -66, y: -44 }, { x: 66, y: -44 }],
  [{ x: -66, y: 60 }, { x: 66, y: 60 }, { x: -66, y: -52 }, { x: 66, y: -52 }],
] as const;

/** If several racers move at once, each starts this many seconds after the one before. */
const STAGGER = 0.35;

/** The scrolling map with the rooms, their big rewards, and the pieces of the racers. */
export class CandyRoad extends ChildView {
  private readonly parts = this.needs({
    locations: Node,
    building_layer: Node,
    players: Node,
  });
  private pieces: CandyPlayer[] = [];
  /**
   * The big reward that the sign of each room shows, as an id of the props table. The key is the
   * room's id minus 1, which is the index of its building in `building_layer`.
   */
  private readonly prizes = new Map<number, string>();

  constructor(private readonly onRoomTap: (roomId: number) => void) {
    super();
  }

  protected override onInit(): void {
    const { locations, building_layer, players } = this.parts;
    this.pieces = players.children.map((node) => new CandyPlayer(node, locations.children));
    for (const [index, building] of building_layer.children.entries()) {
      const roomId = index + 1;
      for (const place of [building, locations.child(`location_${roomId}`)]) {
        place.component(PLButton).onTouchEnd = () => this.onRoomTap(roomId);
      }
    }
  }

  scrollToRoom(roomId: number, seconds = 0): void {
    const stop = this.parts.locations.children[roomId];
    if (stop) this.node.component(ScrollView).scrollToNode(stop.child('focus'), seconds);
  }

  signOf(roomId: number): Node | null {
    return this.parts.building_layer.children[roomId - 1]?.find('sign') ?? null;
  }

  bounceBuildings(): void {
    for (const building of this.parts.building_layer.children) {
      tween(building.child('house'))
        .to(0.12, { scaleX: 1.1, scaleY: 0.88 })
        .to(0.3, { scaleX: 1, scaleY: 1 }, { easing: 'backOut' })
        .start();
    }
  }

  drawRooms(race: MatchRoomData): void {
    for (const index of this.parts.building_layer.children.keys()) {
      const sign = this.signOf(index + 1);
      if (!sign) continue;
      const { bigReward = '', occupyUser = '' } = race.room(index + 1) ?? {};
      const holder = race.racer(occupyUser);
      fade(sign, bigReward !== '');
      if (this.prizes.get(index) !== bigReward) showPrize(sign.child('prize'), bigReward);
      this.prizes.set(index, bigReward);
      const opacity = holder && !isOwnUserId(occupyUser) ? 110 : 255;
      tween(sign.child('prize')).to(0.15, { opacity }).start();
      fade(sign.child('holder'), holder !== undefined);
      if (holder) showFace(sign.child('holder/face'), holder);
    }
  }

  /**
   * Gives each racer a piece on the map. A piece that gets a new racer starts in the room that this
   * racer has in `startPositions`.
   */
  assignPieces(racers: readonly CandyRacer[], startPositions: readonly CandyRacer[]): void {
    for (const [index, piece] of this.pieces.entries()) {
      const racer = racers.find(({ color }) => color === index + 1);
      piece.node.active = racer !== undefined;
      if (!racer || piece.userId === racer.userId) continue;
      const start = startPositions.find(({ userId }) => userId === racer.userId);
      piece.assignRacer(racer, start?.value ?? 0);
    }
    this.spreadPiecesWithinRooms();
  }

  /**
   * Lets the pieces walk to the rooms of their racers. Settles when the player's own piece has
   * arrived.
   */
  async carsMove(racers: readonly CandyRacer[]): Promise<void> {
    let ownWalk: Promise<unknown> | undefined;
    let movers = 0;
    for (const { color, value, userId } of racers) {
      const piece = this.pieces[color - 1];
      if (!piece || piece.room === value) continue;
      if (isOwnUserId(userId)) ownWalk = piece.walkTo(value, 0);
      else void piece.walkTo(value, STAGGER * movers);
      movers++;
    }
    if (movers === 0) return;
    this.spreadPiecesWithinRooms();
    await ownWalk;
  }

  private spreadPiecesWithinRooms(): void {
    const shown = this.pieces.filter(({ node }) => node.active);
    for (const piece of shown) {
      const together = shown.filter(({ room }) => room === piece.room);
      piece.moveWithinStop(STANDS[together.length - 1]?.[together.indexOf(piece)] ?? STANDS[0][0]);
    }
  }
}
