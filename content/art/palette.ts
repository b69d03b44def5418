/**
 * Three shades of a colour that has a fixed meaning, such as honey for anything that costs
 * something. A window uses at most three of these roles.
 */
export interface Role {
  readonly light: string;
  readonly base: string;
  /**
   * For the darker lower edge (lip) of buttons and other parts, and for the outline of text on
   * them.
   */
  readonly edge: string;
}

export const roles = {
  /** Colour for the next thing to do: claim, deliver, build, or the selected tab. */
  jade: { light: '#6BE3BB', base: '#1FB88C', edge: '#0E7F62' },
  /** For anything that costs diamonds, coins or money. */
  honey: { light: '#FFDC6B', base: '#FFA62B', edge: '#C4660C' },
  /** For the alternative to the main button, for information, and for the player's level. */
  sky: { light: '#8AD6FF', base: '#3C9BF2', edge: '#2163B4' },
  /** For titles, and for buttons that close a window or give something up. */
  rose: { light: '#FF9DAE', base: '#F0567C', edge: '#AE2C58' },
  /** For events, tools and energy. */
  grape: { light: '#C6ABFF', base: '#8B66EA', edge: '#5736AA' },
  /** For anything that isn't possible now. */
  mute: { light: '#E4DBE3', base: '#BDB0BD', edge: '#8A7C8B' },
} as const satisfies Record<string, Role>;

export type RoleName = keyof typeof roles;

export const roleNames = Object.keys(roles) as RoleName[];
/** The roles in which awnings, ribbons and entrances of events are coloured. */
export const brightRoles = ['jade', 'honey', 'sky', 'rose', 'grape'] as const;

export const colors = {
  ink: '#4B2A4A',
  soft: '#8A6482',
  white: '#FFFFFF',
  /** Lower edge of white parts, such as rims, bars and plates. */
  lip: '#CDB4DB',
  porcelain: '#F6EEF8',
  cream: '#FFFCF4',
  creamFoot: '#FFF3DD',
  sand: '#FAEBD2',
  /** Lower edge and inner line of cream parts. */
  crust: '#E6CFB4',
  cloth: '#FFF4E2',
  track: '#8B6391',
  trackEdge: '#6A4170',
  alert: '#F0405E',
  night: '#2B1433',
} as const;
