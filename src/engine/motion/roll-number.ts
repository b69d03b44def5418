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
 * Starts to count the whole number in a label up or down to `end`. Another call for the same label
 * stops the previous count and continues from the number that is shown.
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
