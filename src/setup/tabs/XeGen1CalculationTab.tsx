/*
 * Picks from the setup the few parts that the calculation depends on and turns them into its
 * input. Each part is selected on its own, so that an edit elsewhere in the setup needn't lead to
 * a new calculation.
 */
import { useMemo } from 'react';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { setupInputOf } from '../xe/inputs.ts';
import { XeCalculationBlock } from '../xe/XeCalculationBlock.tsx';

/** The vehicle dynamics of the setup, worked out anew with each change. */
export function XeGen1CalculationTab() {
  // The left spring stands for its whole axle, here and at the rear; the right one isn't read.
  const front = useSetupFlexContext(({ carSetup }) => carSetup?.frontLeft?.spring);
  const rear = useSetupFlexContext(({ carSetup }) => carSetup?.rearLeft?.spring);
  const masses = useSetupFlexContext(({ carSetup }) => carSetup?.massOutOfGarage);
  const mainBallast: number | undefined = useSetupFlexContext(({ carSetup }) => carSetup?.mBallasts?.mainBallast);
  const measurements = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec?.measurements);
  // Stays the same object until one of the parts changes, which XeCalculationBlock needs for
  // keeping its result.
  const setupInput = useMemo(
    () => setupInputOf({ front, rear, masses, mainBallast, measurements }),
    [front, rear, masses, mainBallast, measurements],
  );
  return <XeCalculationBlock setupInput={setupInput} />;
}
