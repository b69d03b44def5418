import type { Tables } from './rows';

const kinds = { board: 1, npc: 2 } as const;

/**
 * Board themes that live events bring: the picture, and the number of the background for the cells.
 * Background 1 is the usual one.
 */
const eventBoards: Readonly<Record<number, readonly [picture: string, cells: number]>> = {
  1560003: ['summer', 1],
  1560004: ['winter', 1],
  1560005: ['space', 2],
  1560014: ['scratch', 5],
  1560015: ['balloon', 6],
  1560016: ['halloween', 7],
  1560017: ['firefly', 8],
  1560018: ['midautumn', 4],
  1560019: ['space', 2],
  1560020: ['workshop', 11],
  1560021: ['candy', 12],
};

/** Names of the NPCs who stand at the counters and place orders. */
export const npcs = ['豆包', '柿子', '白果', '栗叔', '蜜柑', '荷荷', '墨豆', '慢慢'];

export const themes = {
  boardThemes: [
    // Without a picture, the board keeps its own background.
    {
      id: '1560001',
      themeType: kinds.board,
      themePicture: '',
      themeName: 'theme_lane',
      themeOpen: 1,
      receiveWay: '0',
      GridType: 1,
    },
    ...Object.entries(eventBoards).map(([id, [themePicture, GridType]]) => ({
      id,
      themeType: kinds.board,
      themePicture,
      themeName: `theme_${themePicture}`,
      // Offered from the day on which its live event opens.
      themeOpen: 0,
      receiveWay: '1',
      GridType,
    })),
    ...npcs.map((_, index) => ({
      id: String(1560101 + index),
      themeType: kinds.npc,
      themePicture: `NPC${index + 1}`,
      themeName: `npc_${index + 1}`,
      themeOpen: 1,
      receiveWay: '0',
    })),
  ],
} satisfies Tables;
