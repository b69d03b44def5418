import type { ComponentData, NodeData } from '../../src/engine/assets/format';

/**
 * Buttons that need a deliberate tap are recognised by the role of their face
 * (`content/art/palette.ts`): honey costs diamonds or money, and rose gives something up. Buttons
 * that start a video have a sign of their own.
 */
const dearFace = /#button\/(honey|rose)-/;

const isButton = ([type]: ComponentData): boolean => type === 'PLButton';

/**
 * Makes such a button deliberate: it then ignores taps that were probably meant for something else.
 */
export function withDeliberateTapIfCostly(node: NodeData): NodeData {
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

/**
 * Doesn't look into other buttons that are inside this one, because each button has its own sign.
 */
const hasVideoSign = ({ components = [], children = [] }: NodeData): boolean =>
  components.some(([type]) => type === 'VideoIcon') ||
  children.some((child) => !child.components?.some(isButton) && hasVideoSign(child));
