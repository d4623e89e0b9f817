/*
 * Frames the calculation tab with a title and padding; it passes nothing in and keeps no state.
 */
import { CarComponentTitle, CarComponentWrapper } from '../../../CarComponent.tsx';
import { XeGen1CalculationTab } from '../../../tabs/XeGen1CalculationTab.tsx';

export const Calculation = () => (
  <CarComponentWrapper>
    <CarComponentTitle>Calculation Input</CarComponentTitle>
    <div className="p-2">
      <XeGen1CalculationTab />
    </div>
  </CarComponentWrapper>
);
