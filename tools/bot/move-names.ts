declare const isDeclared: unique symbol;

/** Only `declareMoves` makes one, so the closing table knows of every move that was never made. */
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

/** Lists the moves of a feature, and returns the function that names them. */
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
