import { Label, type Node } from '../../src/engine';

/** What a picture shows, as far as a program can tell. */
export interface Inspection {
  /** The names of the views' root nodes. */
  readonly views: readonly string[];
  readonly faults: readonly string[];
}

/** A text key, a gap that nobody filled, or a value that was none. */
const RAW = /^[a-z]+(_[a-z\d]+)+$|&\d|undefined|NaN|\[object/i;

export function inspect(root: Node): Inspection {
  const nodes = [...visible(root)];
  const texts = nodes.flatMap((node) => node.getComponent(Label)?.string ?? []);
  return {
    views: nodes.map(({ name }) => name).filter((name) => name.endsWith('_view')),
    faults: texts.filter((text) => RAW.test(text)).map((text) => `shows "${text}"`),
  };
}

function* visible(node: Node): Generator<Node> {
  if (!node.active || node.opacity === 0) return;
  yield node;
  for (const child of node.children) yield* visible(child);
}
