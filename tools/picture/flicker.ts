import { distance, Label, type Node, type Point, Sprite, stage } from '../../src/engine';
import { visibleNodes } from './visible';

/** The text or picture that a node shows in one frame, and its position. */
interface Appearance {
  readonly content: string;
  readonly place: Point;
}

/**
 * Distances in design units. A node that moves by at most `MAX_DRIFT` counts as still, and a node
 * that moves by more than `MIN_LEAP` has jumped. Movements between them are only a slight
 * trembling.
 */
export const [MAX_DRIFT, MIN_LEAP] = [3, 12];
/**
 * A node with this opacity or less counts as gone. A softly blinking node has an opacity of 0 for
 * only one frame, and would otherwise count as flicker.
 */
const FAINT = 25;

/**
 * Finds nodes that appear, disappear, jump or change for a single frame. Players can't say what
 * they saw, but they notice it.
 */
export class Flicker {
  readonly faults = new Set<string>();
  private earlier: ReadonlyMap<Node, Appearance> = new Map();
  private before: ReadonlyMap<Node, Appearance> = new Map();
  private last: ReadonlyMap<Node, Appearance> = new Map();

  /** Looks for flicker in the latest frames. Must be called once for each frame. */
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
      // Everything inside a flickering node flickers with it, and isn't reported.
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
  maxDistance: number,
): boolean {
  if (!one || !other) return one === other;
  return distance(one.place, other.place) <= maxDistance && one.content === other.content;
}

/**
 * Whether the node was already moving this fast, so that it has only changed its direction. Nobody
 * notices that, for example when a curtain falls and rises again.
 */
function isFastMover(earlier?: Appearance, usual?: Appearance, short?: Appearance): boolean {
  if (!earlier || !usual || !short || usual.content !== short.content) return false;
  return distance(usual.place, short.place) <= 2 * distance(earlier.place, usual.place);
}

const isInsideAny = (nodes: ReadonlySet<Node>, node: Node | null): boolean =>
  node !== null && (nodes.has(node) || isInsideAny(nodes, node.parent));

export const nodePath = (node: Node): string =>
  node.parent ? `${nodePath(node.parent)}/${node.name}` : node.name;
