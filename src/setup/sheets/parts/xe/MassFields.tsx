import { useState } from 'react';
import { saveValues } from '../../../../api/edits/edits.ts';
import type { ServerValue } from '../../../../domain/values.ts';
import { BaseFieldErrorBoundary } from '../../../../ui/live-field/BaseFieldErrorBoundary.tsx';
import type { SaveValue } from '../../../../ui/live-field/useFieldEdit.ts';
import { useLatestSetup } from '../../../runtime/SetupContext.tsx';
import { type CarSetup, useSetupContext } from '../../../runtime/SetupContextProvider.tsx';
import { type Wheels, weightOf } from '../../../tabs/masses.ts';
import { units } from '../../units.ts';
import { withFrontShare, withTotal } from './scaleMasses.ts';

const names = ['mCarFL', 'mCarFR', 'mCarRL', 'mCarRR'] as const;

/** A wheel that wasn't weighed yet gets its part of what is typed. */
const filledWheels = (setup: Pick<CarSetup, 'massOutOfGarage'> | null | undefined) =>
  names.map((name) => setup?.massOutOfGarage?.[name] ?? 0) as unknown as Wheels;

interface MassFieldProps {
  label: string;
  unit: 'kg' | '%';
  read: (setup: CarSetup | null | undefined) => number | null;
  change: (wheels: Wheels, typed: number) => Wheels | undefined;
}

/** A value that is stored as the masses on the four wheels. */
function MassField({ label, unit, read, change }: MassFieldProps) {
  const value = useSetupContext(({ carSetup }) => read(carSetup));
  const id = useSetupContext(({ carSetup }) => carSetup?._id);
  const mayEdit = useSetupContext((view) => view.userCanEdit);
  const latest = useLatestSetup();
  // The masses aren't emptied from here: an emptied field begins again with what the wheels carry.
  const [beginnings, beginAgain] = useState(0);
  const save: SaveValue = (typed: ServerValue, { onSuccess, onError, typing: { label, text } }) => {
    if (typeof typed !== 'number') return beginAgain((times) => times + 1);
    const { carSetup } = latest();
    const wheels = change(filledWheels(carSetup), typed);
    if (!wheels || !carSetup) return onError();
    const masses = names.map((name, index) => [['massOutOfGarage', name], wheels[index]] as const);
    const words = { together: true, label, text };
    saveValues('UpdateCarSetupMutation', carSetup._id, masses, words).then(onSuccess, onError);
  };
  return (
    <BaseFieldErrorBoundary
      key={beginnings}
      type="number"
      {...units[unit]}
      aria-label={label}
      textAlign="right"
      currentServerValue={value}
      updateValueOnServer={save}
      valueSourceId={id}
      disabled={!mayEdit}
    />
  );
}

export const TotalMassField = () => (
  <MassField
    label="Total mass"
    unit="kg"
    read={(setup) => weightOf(filledWheels(setup)).total || null}
    change={withTotal}
  />
);

export const WeightDistributionField = () => (
  <MassField
    label="Weight distribution"
    unit="%"
    read={(setup) => weightOf(filledWheels(setup)).rWeightF ?? null}
    change={withFrontShare}
  />
);
