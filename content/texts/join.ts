export type Texts = Readonly<Record<string, string>>;

/**
 * Joins several tables of texts into one. It throws if two texts have the same key, because one
 * would hide the other.
 */
export function joinTexts(tables: Readonly<Record<string, Texts>>): Texts {
  const joined: Record<string, string> = {};
  const places = new Map<string, string>();
  const doubles: string[] = [];
  for (const [place, texts] of Object.entries(tables)) {
    for (const [key, text] of Object.entries(texts)) {
      const present = places.get(key);
      if (present) doubles.push(`The text "${key}" is defined in ${present} and again in ${place}`);
      places.set(key, place);
      joined[key] = text;
    }
  }
  if (doubles.length > 0) throw new Error(doubles.join('; '));
  return joined;
}
