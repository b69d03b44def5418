export type Texts = Readonly<Record<string, string>>;

/** One table of several. Two texts for one key would hide each other, so they are refused. */
export function joinTexts(tables: Readonly<Record<string, Texts>>): Texts {
  const joined: Record<string, string> = {};
  const places = new Map<string, string>();
  const doubles: string[] = [];
  for (const [place, texts] of Object.entries(tables)) {
    for (const [key, text] of Object.entries(texts)) {
      const present = places.get(key);
      if (present) doubles.push(`"${key}" stands in ${present} and in ${place}`);
      places.set(key, place);
      joined[key] = text;
    }
  }
  if (doubles.length > 0) throw new Error(doubles.join('; '));
  return joined;
}
