import type { NodeData } from '../../src/engine/assets/format';
import { full, node, type Place, prefab, ref, withComponent } from './node';
import { icon, plate } from './picture';
import { label, type Words } from './text';

interface Gaps {
  readonly gap?: number;
  /** Where the children are placed if they don't need the whole width. */
  readonly align?: 'left' | 'center' | 'right';
}

/** Places the children side by side. They close up when one of them is hidden. */
export const row = (
  name: string,
  { gap = 14, align, ...place }: Place & Gaps,
  ...children: NodeData[]
): NodeData =>
  node(name, withComponent(place, 'Layout', { spacingX: gap, alignX: align }), ...children);

/** Places the children one below the other. */
export const column = (
  name: string,
  { gap = 14, align, ...place }: Place & Gaps,
  ...children: NodeData[]
): NodeData => {
  const layout = { type: 'vertical', spacingY: gap, alignX: align, alignY: 'top' };
  return node(name, withComponent(place, 'Layout', layout), ...children);
};

/** Places the children in columns of equal width. */
export const grid = (
  name: string,
  { columns, gap = 14, ...place }: Place & { readonly columns: number; readonly gap?: number },
  ...children: NodeData[]
): NodeData => {
  const layout = { type: 'grid', columns, spacingX: gap, spacingY: gap, alignY: 'top' };
  return node(name, withComponent(place, 'Layout', layout), ...children);
};

export interface ScrollPlace extends Place {
  readonly width: number;
  readonly height: number;
  readonly gap?: number;
  readonly columns?: number;
  readonly horizontal?: boolean;
}

/** A scrollable area, for children that may need more room than there is. */
export function scrollArea(name: string, options: ScrollPlace, ...children: NodeData[]): NodeData {
  const { width, height, gap = 14, columns, horizontal, ...place } = options;
  const type = horizontal ? undefined : columns ? 'grid' : 'vertical';
  const layout = { type, columns, spacingX: gap, spacingY: gap, resize: true };
  const content = horizontal
    ? { x: -width / 2, anchorX: 0, height }
    : { y: height / 2, anchorY: 1, width };
  return scrollView(
    name,
    { ...place, width, height },
    horizontal ? { horizontal: true, vertical: false } : {},
    node('content', withComponent(content, 'Layout', layout), ...children),
  );
}

interface ListPlace extends Omit<ScrollPlace, 'columns' | 'horizontal'> {
  /**
   * Set this if the list reaches the lower edge of the screen. Its last rows can then be scrolled
   * clear of the phone's own bar.
   */
  readonly underBar?: boolean;
}

/**
 * A long list that creates only the visible rows. `item` is the path of a row's prefab. `underRows`
 * lie behind the rows and scroll with them.
 */
export function list(
  name: string,
  item: string,
  { gap = 14, width, height, underBar, ...place }: ListPlace,
  ...underRows: NodeData[]
): NodeData {
  return scrollView(
    name,
    withComponent({ ...place, width, height }, 'ListView', {
      itemPrefab: prefab(item),
      spacing: gap,
    }),
    { underBar },
    node('content', { y: height / 2, anchorY: 1, width }, ...underRows),
  );
}

function scrollView(
  name: string,
  place: Place,
  ways: Readonly<Record<string, boolean | undefined>>,
  content: NodeData,
): NodeData {
  const { width, height } = place;
  return node(
    name,
    withComponent(place, 'ScrollView', ways),
    node('view', { width, height, pin: full, components: [['Mask']] }, content),
  );
}

export interface Tab extends Words {
  readonly name: string;
  readonly icon?: string;
}

/** Tabs that switch between the pages of a window. One of them is always selected. */
export function tabs(
  name: string,
  { width, gap = 12, ...place }: Place & { readonly width: number; readonly gap?: number },
  ...all: Tab[]
): NodeData {
  const each = (width - gap * (all.length - 1)) / all.length;
  const face = (chosen: boolean, { icon: picture, text, string, key }: Tab): NodeData => {
    const writing = { text, string, key, size: 31, look: chosen ? 'jade' : 'soft' } as const;
    const words = label('label', picture ? writing : { ...writing, width: each - 28 });
    const content = picture ? [icon('icon', picture, 40), words] : [words];
    return plate(
      chosen ? 'on' : 'off',
      `tabs/page-${chosen ? 'on' : 'off'}`,
      { width: each, height: 78, ...(chosen && { active: false }) },
      row('face', { gap: 6, y: 4 }, ...content),
    );
  };
  return row(
    name,
    { gap, ...place, width, height: 78, components: [['ToggleGroup']] },
    ...all.map((tab, index) =>
      node(
        tab.name,
        withComponent({ width: each, height: 78 }, 'Toggle', {
          checkMark: ref(`${name}/${tab.name}/on`),
          emptyMark: ref(`${name}/${tab.name}/off`),
          checked: index === 0,
        }),
        face(false, tab),
        face(true, tab),
      ),
    ),
  );
}
