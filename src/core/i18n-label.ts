import { defineLiveProperties, Label, registered } from '../engine';
import { i18nManager } from './i18n-manager';

/** A label whose `string` is the key of what it shows. */
@registered('i18nLabel')
export class i18nLabel extends Label {
  /** What stands in the text's places &0, &1 … */
  declare params: readonly (string | number)[];

  protected override buildRuns(scale: number): ReturnType<Label['buildRuns']> {
    const text = i18nManager.getLabel(this.string, this.params);
    return [{ text, style: this.style(scale) }];
  }
}

defineLiveProperties(i18nLabel, { params: [] });
