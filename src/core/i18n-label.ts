import { defineLiveProperties, Label, registered } from '../engine';
import { i18nManager } from './i18n-manager';

/** A label that shows a translated text. Its `string` is the key of that text. */
@registered('i18nLabel')
export class i18nLabel extends Label {
  /** Values that replace &0, &1 … in the text. */
  declare params: readonly (string | number)[];

  protected override buildRuns(scale: number): ReturnType<Label['buildRuns']> {
    const text = i18nManager.getLabel(this.string, this.params);
    return [{ text, style: this.ownStyle(scale) }];
  }
}

defineLiveProperties(i18nLabel, 'refresh', { params: [] });
