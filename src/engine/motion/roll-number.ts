import { type Tween, tween } from './tween';

interface NumberLabel {
  string: string;
}

interface RollOptions {
  seconds?: number;
  format?: (value: number) => string;
}

const rolls = new WeakMap<NumberLabel, Tween<NumberLabel>>();

/**
 * Counts the whole number that a label shows to `end`, and is started already. A new roll of the
 * same label takes over from where the last one stands.
 */
export function rollNumber(
  label: NumberLabel,
  end: number,
  { seconds = 0.5, format = String }: RollOptions = {},
): Tween<NumberLabel> {
  rolls.get(label)?.stop();
  const start = Number.parseFloat(label.string.replace(/[^\d.-]/g, '')) || 0;
  const show = (share: number): void => {
    label.string = format(Math.round(start + (end - start) * share));
  };
  const roll = tween(label).animate(seconds, show, { easing: 'sineOut' }).start();
  rolls.set(label, roll);
  return roll;
}
