export { kitchenSwing } from '../../../../sounds/kitchen-swing';
