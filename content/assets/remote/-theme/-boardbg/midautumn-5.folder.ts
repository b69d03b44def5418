import { moonlitLane } from '../../../../art/mid-autumn';
import { boardTheme } from '../../../../kit';

export const midAutumnTheme = boardTheme('midautumn', ...moonlitLane);
