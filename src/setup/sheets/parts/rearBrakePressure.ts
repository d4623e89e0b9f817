import type { CarSetup } from '../../runtime/SetupContextProvider.tsx';

/** Bar at the rear brakes while the front ones have 50, as text. Nothing without a brake balance. */
function rearBrakePressure(setup: CarSetup | null | undefined): string | undefined {
  const balance = Number(setup?.brakeSystem?.rBrakeF);
  return balance ? (50 / balance - 50).toFixed(1) : undefined;
}

/** For a table, whose empty cell would say that there is no balance. */
export const orZero = (tell: typeof brakePressures) => (setup: CarSetup | null | undefined) =>
  setup?.brakeSystem?.rBrakeF === 0 ? '0' : tell(setup);

/** "50.0 F | 40.9 R [bar]" */
export function brakePressures(setup: CarSetup | null | undefined): string | undefined {
  const rear = rearBrakePressure(setup);
  return rear && `50.0 F | ${rear} R [bar]`;
}

/** "40.9 bar @50bar front" */
export function rearPressureAt50(setup: CarSetup | null | undefined): string | undefined {
  const rear = rearBrakePressure(setup);
  return rear && `${rear} bar @50bar front`;
}
