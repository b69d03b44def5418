/*
 * Turns a string with tags into styled runs for the base label. The tags are parsed again when the
 * string has changed, while the styles are built on each call, because they depend on the scale.
 */
import { defineLiveProperties } from '../../scene/live-properties';
import { registered } from '../../scene/registry';
import type { Atlas } from '../atlas';
import { Label } from './label';
import { parseTags, type Stretch } from './parse-tags';
import type { Run } from './text-style';

/**
 * A label whose text can contain tags: `<b>`, `<color=#F0567C>`, `<size=30>`, `<outline
 * color=#4B2A4A width=3>`, `<br/>`, and `<img=coin>` for a picture from `atlas`.
 */
@registered('RichText')
export class RichText extends Label {
  declare atlas: Atlas | null;

  private parsed = '';
  private stretches: readonly Stretch[] = [];

  protected override buildRuns(scale: number): Run[] {
    if (this.string !== this.parsed) {
      this.parsed = this.string;
      this.stretches = parseTags(this.string);
    }
    const own = this.ownStyle(scale);
    const runs: Run[] = [];
    for (const { text, look, image } of this.stretches) {
      const { bold = false, color = own.color, size, outline } = look;
      // Sizes in tags are design units: `<size=30>` at scale 0.5 gives 15. A stretch has one style
      // object, by whose identity the layout joins its words again.
      const style = {
        ...own,
        bold,
        color,
        fontSize: size ? size * scale : own.fontSize,
        outline: outline ? { ...outline, width: outline.width * scale } : own.outline,
      };
      const frame = image === undefined ? null : this.atlas?.frame(image);
      // Without an atlas or a matching picture, an image stretch has an empty text and adds no
      // run.
      if (frame) runs.push({ text: '', style, frame });
      else if (text) runs.push({ text, style });
    }
    return runs;
  }
}

defineLiveProperties(RichText, 'refresh', { atlas: null });
