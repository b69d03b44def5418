import type { ComponentData, NodeData } from '../../src/engine/assets/format';

/**
 * What a tap on a button costs shows on its face, by the roles of `content/art/palette.ts`: honey
 * takes diamonds or money, rose gives something up. A video has its own sign.
 */
const dearFace = /#button\/(honey|rose)-/;

const isButton = ([type]: ComponentData): boolean => type === 'PLButton';

/** Such a button takes only taps that were meant for it. */
export function withDeliberateButton(node: NodeData): NodeData {
  const { components = [] } = node;
  if (!components.some(isButton)) return node;
  if (!components.some(isDearFace) && !hasVideoSign(node)) return node;
  return {
    ...node,
    components: components.map((component) =>
      isButton(component) ? ['PLButton', { deliberate: true, ...component[1] }] : component,
    ),
  };
}

const isDearFace = ([type, props]: ComponentData): boolean =>
  type === 'Sprite' && dearFace.test(JSON.stringify(props));

/** A button inside another one speaks for itself. */
const hasVideoSign = ({ components = [], children = [] }: NodeData): boolean =>
  components.some(([type]) => type === 'VideoIcon') ||
  children.some((child) => !child.components?.some(isButton) && hasVideoSign(child));
