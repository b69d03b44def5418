/** The header in which the page tells its server the time. */
export const TIME = 'x-time';
