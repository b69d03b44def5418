import { ViewAnimation, ViewLayer } from '../../src/core/framework-enum';
import type { NodeData, PropValue } from '../../src/engine/assets/format';
import type { RoleName } from '../art/palette';
import { closeButton } from './button';
import { full, node, ref } from './node';
import { plate, sprite } from './picture';
import { label } from './text';

export interface PageOptions {
  readonly title?: string;
  /** Use this in place of `title` if code later changes the title by setting another text key. */
  readonly titleKey?: string;
  readonly role?: RoleName;
  readonly view?: Readonly<Record<string, PropValue>>;
}

/**
 * Distance of the awning from the top: right below the amounts of the status bar, so that it covers
 * the buttons of the page underneath.
 */
const roof = 110;
const hem = roof + 128;

/**
 * On tablets, the page's own awning isn't wide enough. Two more hang next to it, and a little
 * behind it.
 */
export const awningWings = (role: RoleName, top: number): NodeData[] =>
  [-718, 718].map((centerX) =>
    sprite('wing', `awning/${role}`, { pin: { top, centerX, safeArea: true } }),
  );

/**
 * Options for the pages that the tab bar opens. They appear without an animation, while a picture
 * of the previous page fades out over them.
 */
export const tabPage = {
  viewLayer: ViewLayer.Root,
  viewAnimation: ViewAnimation.None,
  showMask: false,
} as const;

/**
 * A view as large as the screen, below an awning, for shops, albums and events. Its children are
 * placed on the node `content`, which is 694 wide and begins below the awning.
 */
export function page(name: string, options: PageOptions, ...children: NodeData[]): NodeData {
  const { title, titleKey, role = 'rose', view } = options;
  const words = { text: title, key: titleKey, look: role, size: 48, width: 270, y: 5 };
  return node(
    name,
    {
      pin: full,
      components: [
        ['ViewOptions', { viewAnimationNode: ref(`${name}/page`), ...view }],
        ['TouchBlocker'],
      ],
    },
    node(
      'page',
      { pin: full },
      plate('sheet', 'window/page', {
        pin: { top: roof + 60, right: -20, bottom: -60, left: -20, safeArea: 'top' },
      }),
      node(
        'content',
        { pin: { top: hem, right: 28, bottom: 0, left: 28, safeArea: 'top' } },
        ...children,
      ),
      ...awningWings(role, roof),
      sprite(
        'awning',
        `awning/${role}`,
        { pin: { top: roof, centerX: 0, safeArea: true } },
        plate(
          'ribbon',
          `ribbon/plate-${role}`,
          { width: 330, height: 84, y: 22 },
          label('title', words),
        ),
        closeButton({ x: 326, y: 32 }),
      ),
    ),
  );
}
