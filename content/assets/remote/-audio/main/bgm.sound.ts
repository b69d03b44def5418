export { afternoonLane } from '../../../../sounds/afternoon-lane';
