import type { Insets, Size } from '../../../engine';

/** A part's middle above that of the screen, and how large it is shown. */
export interface PartPlace {
  readonly y: number;
  readonly scale: number;
}

export interface BoardPlaces {
  readonly strip: PartPlace;
  readonly board: PartPlace;
  readonly bottom: PartPlace;
}

/** Below the safe area: the row of counters, which hangs over all pages. */
const COUNTERS_HEIGHT = 92;
/** Of the strip and of the bar below the board, with the words that hang from its buttons. */
const STRIP_HEIGHT = 288;
const BOTTOM_HEIGHT = 140;
/** The frame's lip below the board. */
const FRAME_LIP = 8;
const BOTTOM_MARGIN = 16;
/** Buttons get no smaller: a thumb has to find them. */
const MIN_BAR_SCALE = 0.88;

/**
 * Puts the order cards, the board and the bar one below the other on a screen of any shape. Where it is
 * short, the board gives way; where it is high, the bar gets some air.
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
