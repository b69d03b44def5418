import { distance, Label, type Node, type Point, Sprite, stage } from '../../src/engine';
import { visibleNodes } from './visible';

/** What a node shows in one frame, and where. */
interface Appearance {
  readonly content: string;
  readonly place: Point;
}

/** In design units: so far it is where it was, and so far it has leapt. Between them things tremble. */
export const [MAX_DRIFT, MIN_LEAP] = [3, 12];
/** Opacity: what blinks softly is all but gone for longer. */
const FAINT = 25;

/** Finds what is there, gone or different for one frame only: nobody can name it, but everybody feels it. */
export class Flicker {
  readonly faults = new Set<string>();
  private earlier: ReadonlyMap<Node, Appearance> = new Map();
  private before: ReadonlyMap<Node, Appearance> = new Map();
  private last: ReadonlyMap<Node, Appearance> = new Map();

  /** Once for each frame. */
  checkFrame(): void {
    const { earlier, before, last } = this;
    const now = visibleAppearances();
    const nodes = new Set(
      [...before.keys(), ...last.keys()].filter((node) => {
        const [usual, short] = [before.get(node), last.get(node)];
        return (
          !isSameAppearance(usual, short, MIN_LEAP) &&
          isSameAppearance(usual, now.get(node), MAX_DRIFT) &&
          !isFastMover(earlier.get(node), usual, short)
        );
      }),
    );
    for (const node of nodes) {
      // What lies in it flickers along.
      if (isInsideAny(nodes, node.parent)) continue;
      const [usual, short] = [before, last].map((frame) => frame.get(node)?.content ?? 'nothing');
      this.faults.add(`${nodePath(node)}: ${usual}, then ${short}, then ${usual}`);
    }
    this.earlier = before;
    this.before = last;
    this.last = now;
  }
}

export function visibleAppearances(): ReadonlyMap<Node, Appearance> {
  const found = new Map<Node, Appearance>();
  for (const node of visibleNodes(stage.root, FAINT)) {
    const [label, sprite] = [node.getComponent(Label), node.getComponent(Sprite)];
    const content = label?.enabled ? label.string : sprite?.enabled && sprite.frame?.name;
    if (content) found.set(node, { content, place: node.worldPosition });
  }
  return found;
}

export function isSameAppearance(
  one: Appearance | undefined,
  other: Appearance | undefined,
  most: number,
): boolean {
  if (!one || !other) return one === other;
  return distance(one.place, other.place) <= most && one.content === other.content;
}

/** It moves so fast anyway, and only turns round: nobody sees a curtain leap that falls and rises. */
function isFastMover(earlier?: Appearance, usual?: Appearance, short?: Appearance): boolean {
  if (!earlier || !usual || !short || usual.content !== short.content) return false;
  return distance(usual.place, short.place) <= 2 * distance(earlier.place, usual.place);
}

const isInsideAny = (nodes: ReadonlySet<Node>, node: Node | null): boolean =>
  node !== null && (nodes.has(node) || isInsideAny(nodes, node.parent));

export const nodePath = (node: Node): string =>
  node.parent ? `${nodePath(node.parent)}/${node.name}` : node.name;
