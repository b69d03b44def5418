import { pageAwning } from '../awning';
import type { RoleName } from '../palette';
import type { Picture } from '../picture';
import { plateRibbon, ribbon, ribbonWidths } from '../ribbon';

/** Returns the title ribbons and the page awning in a role's colour. */
export function ribbonAndAwningPictures(
  role: RoleName,
): (readonly [name: string, picture: Picture])[] {
  return [
    ...ribbonWidths.map((width) => [`ribbon/${role}-${width}`, ribbon(role, width)] as const),
    [`ribbon/plate-${role}`, plateRibbon(role)],
    [`awning/${role}`, pageAwning(role)],
  ];
}

/** Most titles are rose. The other colours are for events. */
export const titleRoles = ['rose', 'jade', 'honey', 'sky', 'grape'] as const;
