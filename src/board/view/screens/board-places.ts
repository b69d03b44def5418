import type { Insets, Size } from '../../../engine';

/**
 * Place of a part of the page. `y` is the distance of its centre above the centre of the screen.
 */
export interface PartPlace {
  readonly y: number;
  readonly scale: number;
}

export interface BoardPlaces {
  readonly strip: PartPlace;
  readonly board: PartPlace;
  readonly bottom: PartPlace;
}

/** Height of the row of counters, which lies over all pages below the safe area. */
const COUNTERS_HEIGHT = 92;
/**
 * Heights of the strip of order cards, and of the bar below the board with the texts under its
 * buttons.
 */
const STRIP_HEIGHT = 288;
const BOTTOM_HEIGHT = 140;
/** Height of the frame's lower edge, which extends below the board. */
const FRAME_LIP = 8;
const BOTTOM_MARGIN = 16;
/** The strip and the bar are never scaled below this, so that a thumb still hits their buttons. */
const MIN_BAR_SCALE = 0.88;

/**
 * Arranges the order cards, the board and the bar below each other on a screen of any shape. On a
 * short screen the board shrinks, and on a high one there is more space above the bar.
 */
export function placeBoard(screen: Size, safeArea: Insets, board: Size): BoardPlaces {
  const top = safeArea.top + COUNTERS_HEIGHT;
  const room = screen.height - top - BOTTOM_MARGIN - safeArea.bottom;
  const boardHeight = board.height + FRAME_LIP;
  const bars = STRIP_HEIGHT + BOTTOM_HEIGHT;
  const scale = Math.min(1, Math.max(MIN_BAR_SCALE, (room - boardHeight) / bars));
  const boardScale = Math.min(1, (room - scale * bars) / boardHeight);
  const spare = room - scale * bars - boardScale * boardHeight;

  const stripBottom = screen.height / 2 - top - Math.min(spare * 0.15, 40) - scale * STRIP_HEIGHT;
  const boardBottom = stripBottom - boardScale * boardHeight;
  const gap = Math.min(spare * 0.4, 60);
  return {
    strip: { y: stripBottom + (scale * STRIP_HEIGHT) / 2, scale },
    board: { y: boardBottom + boardScale * (FRAME_LIP + board.height / 2), scale: boardScale },
    bottom: { y: boardBottom - gap - (scale * BOTTOM_HEIGHT) / 2, scale },
  };
}
