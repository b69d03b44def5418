declare const isDeclared: unique symbol;

/**
 * Name of a move. Only `declareMoves` creates them, so the closing table can also list moves that
 * were never made.
 */
export type MoveName = string & { readonly [isDeclared]: true };

/** Who makes a move: any player, or only one who pays, watches videos, or plays by touch. */
export type Audience = 'all' | 'paying' | 'watching' | 'touch';

export interface DeclaredMove {
  readonly feature: string;
  readonly name: string;
  readonly audience: Audience;
}

const declared = new Map<string, DeclaredMove>();

export const declaredMoves = (): DeclaredMove[] => [...declared.values()];

/**
 * Declares the moves of a feature for the closing table. Returns the function that turns a declared
 * text into a `MoveName`.
 */
export function declareMoves<const Name extends string>(
  feature: string,
  names: Partial<Record<Audience, readonly Name[]>>,
): (name: Name) => MoveName {
  for (const [audience, list] of Object.entries(names) as [Audience, readonly Name[]][]) {
    for (const name of list) {
      if (declared.has(name)) throw new Error(`Two moves are named "${name}".`);
      declared.set(name, { feature, name, audience });
    }
  }
  return (name) => name as string as MoveName;
}
