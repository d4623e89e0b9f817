import { useState } from 'react';
import { saveValues, useOpenValues } from '../../../../api/edits/edits.ts';
import type { ServerValue } from '../../../../domain/values.ts';
import { BaseFieldErrorBoundary } from '../../../../ui/live-field/BaseFieldErrorBoundary.tsx';
import type { SaveValue } from '../../../../ui/live-field/useFieldEdit.ts';
import { useLatestSetup } from '../../../runtime/SetupContext.tsx';
import { useSetupContext } from '../../../runtime/SetupContextProvider.tsx';
import { type Wheels, weightOf } from '../../../tabs/masses.ts';
import { units } from '../../units.ts';
import { withFrontShare, withTotal } from './scaleMasses.ts';

const KIND = 'UpdateCarSetupMutation';
const names = ['mCarFL', 'mCarFR', 'mCarRL', 'mCarRR'] as const;

type Weighed = { massOutOfGarage?: Partial<Record<(typeof names)[number], number | null>> | null } | null | undefined;

/** A wheel that wasn't weighed yet gets its part of what is typed. */
const filledWheels = (setup: Weighed) => names.map((name) => setup?.massOutOfGarage?.[name] ?? 0) as unknown as Wheels;

interface MassFieldProps {
  label: string;
  unit: 'kg' | '%';
  read: (setup: Weighed) => number | null;
  change: (wheels: Wheels, typed: number) => Wheels | undefined;
}

/** What a person has typed here, also before a reload, while the server doesn't have the masses that it makes. */
function useWaiting(id: string | undefined, read: MassFieldProps['read'], stored: number | null) {
  const open = useOpenValues(KIND).filter((one) => one.id === id && one.name.startsWith('massOutOfGarage.mCar'));
  if (open.length < names.length) return undefined;
  const masses = Object.fromEntries(open.map(({ name, value }) => [name.split('.')[1], value]));
  const value = read({ massOutOfGarage: masses });
  // Another field may have been typed into: a new total leaves the distribution as it was.
  const isOther = !!open[0].refusal && Math.abs((value ?? 0) - (stored ?? 0)) < 1e-6;
  return isOther ? undefined : { ...open[0], value };
}

/** A value that is stored as the masses on the four wheels. */
function MassField({ label, unit, read, change }: MassFieldProps) {
  const value = useSetupContext(({ carSetup }) => read(carSetup));
  const id = useSetupContext(({ carSetup }) => carSetup?._id);
  const mayEdit = useSetupContext((view) => view.userCanEdit);
  const waiting = useWaiting(id, read, value);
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
    // What was refused stays in the queue, and by `waiting` the field shows it.
    saveValues(KIND, carSetup._id, masses, words).then(onSuccess, onSuccess);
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
      waiting={waiting}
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
