import { remove } from '../../core/collections';
import { pbMsg } from '../../protocol/messages';
import type { BaseItem } from './base-item';
import { type BoardKind, boardKinds } from './board-kinds';
import { GameBoard } from './game-board';
import { GameBoardBubble } from './game-board-bubble';
import type { BoardType } from './game-board-define';
import type { MachineType } from './item-define';
import { ItemFactory } from './item-factory';
import { type MachineData, machineFactory } from './ports';

export class BoardData {
  readonly gameBoard: GameBoard;
  readonly gameBubbles: GameBoardBubble[] = [];
  private readonly machineDatas: MachineData[];
  /** Saved bubbles whose items are in no table. They are saved again unchanged. */
  private readonly unknownBubbles: pbMsg.UserBoardBubble[] = [];

  /** Loads the board from `record`, or creates it with its start layout if there is no record. */
  constructor(
    readonly boardType: Exclude<BoardType, BoardType.NONE>,
    record?: pbMsg.UserBoardData | null,
    machineRecords: readonly pbMsg.UserBoardMachine[] = [],
    readonly kind: BoardKind = boardKinds[boardType],
  ) {
    this.gameBoard = new GameBoard(this.kind.size);
    this.machineDatas = machineRecords.map((machine) => machineFactory.create(machine));
    if (record?.grids.length) this.gameBoard.initBoardFromCache(record.grids);
    else this.gameBoard.initBoardFromConfig(this.kind.layout());
    for (const bubble of record?.bubbles ?? []) {
      const item = ItemFactory.createItem(bubble.itemId);
      if (item) this.addBubble(new GameBoardBubble(item, bubble.id).deserialization(bubble));
      else this.unknownBubbles.push(bubble);
    }
  }

  addBubble(bubble: GameBoardBubble): void {
    this.gameBubbles.push(bubble);
  }

  findBubble(item: BaseItem): GameBoardBubble | null {
    return this.gameBubbles.find((bubble) => bubble.item === item) ?? null;
  }

  removeBubbleWithId(id: string): void {
    remove(this.gameBubbles, (bubble) => bubble.id === id);
  }

  /** Returns the machine of this type. Creates it if the board has none yet. */
  getMachineData(machineType: MachineType): MachineData {
    const found = this.machineDatas.find((machine) => machine.machineType === machineType);
    if (found) return found;
    const machine = machineFactory.create(pbMsg.UserBoardMachine.create({ machineType }));
    this.machineDatas.push(machine);
    return machine;
  }

  serialization(): pbMsg.UserBoardData {
    const bubbles = this.gameBubbles.map((bubble) => bubble.serialization());
    return pbMsg.UserBoardData.create({
      grids: this.gameBoard.serialization(),
      bubbles: [...bubbles, ...this.unknownBubbles],
    });
  }

  serializationMachineDatas(): pbMsg.UserBoardMachine[] {
    return this.machineDatas.map((machine) => machine.serialization());
  }
}
