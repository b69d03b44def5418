import { workshopHall } from '../../../../art/workshop';
import { boardTheme } from '../../../../kit';

export const workshopTheme = boardTheme('workshop', ...workshopHall);
