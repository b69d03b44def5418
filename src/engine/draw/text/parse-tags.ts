import type { Color } from '../color';
import type { Outline } from './text-style';

/** The properties that tags change. For omitted ones, the label's own values apply. */
export interface Look {
  readonly bold?: boolean;
  readonly color?: Color;
  readonly size?: number;
  readonly outline?: Outline;
}

export interface Stretch {
  readonly text: string;
  readonly look: Look;
  /** Name of a picture that is shown instead of a text. */
  readonly image?: string;
}

/**
 * Matches tags such as `<b>`, `</b>`, `<br/>` and `<outline color=#402030 width=3>`. Values may be
 * in quotes.
 */
const TAG = /<(\/?)([a-z]+)\b([^<>]*?)\/?>/gi;
const COLOR = /#(?:[0-9a-f]{8}|[0-9a-f]{6})\b/i;
const ENTITIES: Readonly<Record<string, string>> = { lt: '<', gt: '>', amp: '&', quot: '"' };

const looks: Readonly<Record<string, (value: string) => Look | null>> = {
  b: () => ({ bold: true }),
  color: (value) => {
    const color = COLOR.exec(value)?.[0] as Color | undefined;
    return color ? { color } : null;
  },
  size: (value) => {
    const size = Number(/\d+(?:\.\d+)?/.exec(value)?.[0]);
    return size > 0 ? { size } : null;
  },
  outline: (value) => {
    const color = COLOR.exec(value)?.[0] as Color | undefined;
    const width = /(?:width=|,)\s*["']?(\d+(?:\.\d+)?)/.exec(value)?.[1];
    return { outline: { color: color ?? '#000000', width: Number(width ?? 2) } };
  },
};

/**
 * Splits a text with tags into parts, so that each part has a single look. It never fails: an
 * unknown tag, or one with a meaningless value, is shown as it was written. A tag that is never
 * closed applies to the rest of the text.
 */
export function parseTags(text: string): Stretch[] {
  const stretches: Stretch[] = [];
  const open: { name: string; look: Look }[] = [];
  let look: Look = {};
  let plain = '';
  const flush = (): void => {
    if (plain) stretches.push({ text: plain.replace(/&(lt|gt|amp|quot);/g, decodeEntity), look });
    plain = '';
  };
  let end = 0;
  for (const match of text.matchAll(TAG)) {
    const [whole, slash, tag = '', value = ''] = match;
    plain += text.slice(end, match.index);
    end = match.index + whole.length;
    const name = tag.toLowerCase();
    if (name === 'br') {
      plain += '\n';
    } else if (name === 'img' && !slash) {
      flush();
      const image = value.replace(/^\s*(?:src)?\s*=\s*|["'\s]/g, '');
      stretches.push({ text: '', look, image });
    } else if (slash && looks[name]) {
      flush();
      const index = open.findLastIndex((one) => one.name === name);
      if (index >= 0) open.splice(index, 1);
      look = Object.assign({}, ...open.map((one) => one.look));
    } else {
      const change = looks[name]?.(value);
      if (!change || slash) {
        plain += whole;
        continue;
      }
      flush();
      open.push({ name, look: change });
      look = { ...look, ...change };
    }
  }
  plain += text.slice(end);
  flush();
  return stretches;
}

const decodeEntity = (_: string, name: string): string => ENTITIES[name] ?? '';
