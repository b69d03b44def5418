import { pageAwning } from '../awning';
import type { RoleName } from '../palette';
import type { Picture, Pictures } from '../picture';
import { plateRibbon, ribbon, ribbonWidths } from '../ribbon';

/** Titles and awnings in a role's colour. */
export function dress(role: RoleName): (readonly [name: string, picture: Picture])[] {
  return [
    ...ribbonWidths.map((width) => [`ribbon/${role}-${width}`, ribbon(role, width)] as const),
    [`ribbon/plate-${role}`, plateRibbon(role)],
    [`awning/${role}`, pageAwning(role)],
  ];
}

const eventRoles = ['jade', 'honey', 'sky', 'grape'] as const;

/** What events wear in place of the rose that is everywhere else. */
export const dressPictures: Pictures = Object.fromEntries(eventRoles.flatMap(dress));
