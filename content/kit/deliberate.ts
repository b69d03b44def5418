import type { ComponentData, NodeData } from '../../src/engine/assets/format';

/**
 * The colour of a button's face shows what a tap costs (see `roles` in `content/art/palette.ts`):
 * honey buttons cost diamonds or money, and rose buttons give something up. Buttons that start a
 * video have an icon instead, which `hasVideoSign` finds.
 */
const dearFace = /#button\/(honey|rose)-/;

const isButton = ([type]: ComponentData): boolean => type === 'PLButton';

/**
 * If the node is a button that costs something or starts a video, makes it deliberate: it then
 * ignores taps that were probably meant for something else.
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
 * Whether the node shows the icon for videos. Other buttons inside it don't count, because each
 * button has its own icon.
 */
const hasVideoSign = ({ components = [], children = [] }: NodeData): boolean =>
  components.some(([type]) => type === 'VideoIcon') ||
  children.some((child) => !child.components?.some(isButton) && hasVideoSign(child));
