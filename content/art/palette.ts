/** A colour that says something. At most three of them in one window. */
export interface Role {
  readonly light: string;
  readonly base: string;
  /** The lip at a part's foot, and the outline of text on it. */
  readonly edge: string;
}

export const roles = {
  /** The one thing to do next: claim, deliver, build, the chosen tab. */
  jade: { light: '#6BE3BB', base: '#1FB88C', edge: '#0E7F62' },
  /** Costs diamonds, coins or money. */
  honey: { light: '#FFDC6B', base: '#FFA62B', edge: '#C4660C' },
  /** The other way out, information, the player's level. */
  sky: { light: '#8AD6FF', base: '#3C9BF2', edge: '#2163B4' },
  /** Titles, close, give up. */
  rose: { light: '#FF9DAE', base: '#F0567C', edge: '#AE2C58' },
  /** Events, tools, energy. */
  grape: { light: '#C6ABFF', base: '#8B66EA', edge: '#5736AA' },
  /** Not possible now. */
  mute: { light: '#E4DBE3', base: '#BDB0BD', edge: '#8A7C8B' },
} as const satisfies Record<string, Role>;

export type RoleName = keyof typeof roles;

export const roleNames = Object.keys(roles) as RoleName[];
/** What events dress their awnings, ribbons and entrances in. */
export const brightRoles = ['jade', 'honey', 'sky', 'rose', 'grape'] as const;

export const colors = {
  ink: '#4B2A4A',
  soft: '#8A6482',
  white: '#FFFFFF',
  /** Foot of porcelain: rims, bars, white plates. */
  lip: '#CDB4DB',
  porcelain: '#F6EEF8',
  cream: '#FFFCF4',
  creamFoot: '#FFF3DD',
  sand: '#FAEBD2',
  /** Foot and inner line of cream parts. */
  crust: '#E6CFB4',
  cloth: '#FFF4E2',
  track: '#8B6391',
  trackEdge: '#6A4170',
  alert: '#F0405E',
  night: '#2B1433',
} as const;
