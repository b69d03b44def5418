/** Describes and checks the values that a host accepts for one argument. */
export interface Rule<Value = unknown> {
  readonly description: string;
  allows(value: unknown): value is Value;
}

/** Rules for the fields of a call's options. Other fields aren't accepted. */
export type Shape = Readonly<Record<string, Rule>>;

/** Type of an object whose fields match the rules of a `Shape`. */
export type Given<S extends Shape> = {
  readonly [Field in keyof S]: S[Field] extends Rule<infer Value> ? Value : never;
};

/**
 * Thrown if the game asks its host for something that no host could do. The test that made the call
 * then fails.
 */
export class InvalidCall extends Error {}

/**
 * Thrown if the stand-in refuses a call that a real host could refuse, too. The game must be able
 * to handle that.
 */
export class HostRefusal extends Error {}

const rule = <Value>(description: string, allows: (value: unknown) => boolean): Rule<Value> => ({
  description,
  allows: (value): value is Value => allows(value),
});

const isText = (value: unknown): value is string => typeof value === 'string';

export const nonEmptyText = rule<string>(
  'a text that is not empty',
  (value) => !!value && isText(value),
);
export const anyText = rule<string>('a text', isText);
export const jsonObject = rule<string>('an object as JSON text', (value) => parse(value) !== null);
export const trueOrFalse = rule<boolean>('true or false', (value) => typeof value === 'boolean');
export const wholeNumber = rule<number>('a whole number', Number.isSafeInteger);
export const positiveNumber = rule<number>(
  'a whole number above 0',
  (value) => Number.isSafeInteger(value) && Number(value) > 0,
);

export const oneOf = <Value>(...values: readonly Value[]): Rule<Value> =>
  rule(values.map((value) => JSON.stringify(value)).join(' or '), (value) =>
    values.includes(value as Value),
  );

export const optional = <Value>({ description, allows }: Rule<Value>): Rule<Value | undefined> =>
  rule(`${description}, or nothing`, (value) => value === undefined || allows(value));

export const listOf = <Value>(
  { description, allows }: Rule<Value>,
  most = 99,
): Rule<readonly Value[]> =>
  rule(`a list of 1 to ${most}, each ${description}`, (value) => {
    return Array.isArray(value) && value.length > 0 && value.length <= most && value.every(allows);
  });

export const objectWith = <S extends Shape>(shape: S): Rule<Given<S>> =>
  rule('an object with the right fields', (value) => findFault(value, shape) === null);

export function checkArguments<S extends Shape>(
  given: unknown,
  shape: S,
): asserts given is Given<S> {
  const fault = findFault(given, shape);
  if (fault) throw new InvalidCall(fault);
}

export function refuseUnless(condition: unknown, reason: string): asserts condition {
  if (!condition) throw new InvalidCall(reason);
}

/** Callbacks are accepted in every call, so they need no rule. */
const callbacks = new Set(['success', 'fail']);

function findFault(given: unknown, shape: Shape): string | null {
  if (typeof given !== 'object' || given === null)
    return `it needs an object with options, but got ${given}`;
  const names = Object.keys(given).filter((name) => !callbacks.has(name));
  const unknown = names.find((name) => !Object.hasOwn(shape, name));
  if (unknown) return `it has no option "${unknown}"`;
  for (const [name, { description, allows }] of Object.entries(shape)) {
    const value: unknown = Reflect.get(given, name);
    if (!allows(value)) return `"${name}" must be ${description}, but is ${JSON.stringify(value)}`;
  }
  return null;
}

function parse(value: unknown): object | null {
  try {
    return Object(JSON.parse(String(value)));
  } catch {
    return null;
  }
}
