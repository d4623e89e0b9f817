/*
 * Lets the person type temperature, pressure and humidity in everyday units, while the shared
 * state keeps them in SI units. What is typed stays in a local draft until a field is left or
 * Enter is pressed; then the acceptable changes are converted and stored. Two checkboxes choose
 * whether the runsheet's conditions or these count, and the fields are dimmed but still editable
 * under the runsheet's.
 */
import { useState } from 'react';
import { roundDecimal } from '../../domain/numbers.ts';
import { fromSI, toSI } from '../../domain/si.ts';
import { AmbientOverridesInputs } from '../../setup/simulation/AmbientOverridesInputs.tsx';
import { ambientNames, isPossible, type AmbientConditions as TypedConditions } from '../../setup/simulation/options.ts';
import { CustomFormContext } from '../../ui/form/CustomFormContext.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { useSimulationContext } from '../data/SimulationContext.tsx';
import type { AmbientConditions } from '../data/simulation-data.ts';
import { ControlBox } from './ControlBox.tsx';

/**
 * Kept outside the component so that the context gets the same object in every render.
 */
const look = { size: 'sm', spacing: 'tight' } as const;

/** °C, mbar and per cent, as people type them */
const typedAs = {
  TAmbient: {
    from: (kelvin: number) => fromSI('TEMPERATURE', kelvin, 'CELSIUS'),
    to: (celsius: number) => toSI('TEMPERATURE', celsius, 'CELSIUS'),
  },
  pAmbient: {
    from: (pascals: number) => fromSI('PRESSURE', pascals, 'MILLIBAR'),
    to: (millibar: number) => toSI('PRESSURE', millibar, 'MILLIBAR'),
  },
  rHumidity: {
    from: (ratio: number) => fromSI('RATIO', ratio, 'PERCENT'),
    to: (percent: number) => toSI('RATIO', percent, 'PERCENT'),
  },
};

function shownValue(conditions: AmbientConditions, name: keyof AmbientConditions) {
  const value = conditions[name];
  // Rounding removes the noise of the conversion, so that 293.15 K shows as 20. The comparison on
  // leaving a field relies on this same rounded number.
  return value === null ? null : roundDecimal(typedAs[name].from(value), 6);
}

const sources = { RUNSHEET: 'runsheet conditions', USER: 'user conditions' } as const;

/** The weather of the simulations that are asked for next */
export function AmbientConditionsBox() {
  const conditions = useSimulationContext((data) => data.ambientConditions);
  const setAmbientConditions = useSimulationContext((data) => data.setAmbientConditions);
  const source = useSimulationContext((data) => data.selectedAmbientConditions);
  const choose = useSimulationContext((data) => data.setSelectedAmbientConditions);
  // Undefined means that nobody is typing and the stored values show. A draft covers all three
  // fields and hides changes of the stored values until it is dropped.
  const [typed, setTyped] = useState<TypedConditions>();
  const shown = {
    TAmbient: shownValue(conditions, 'TAmbient'),
    pAmbient: shownValue(conditions, 'pAmbient'),
    rHumidity: shownValue(conditions, 'rHumidity'),
  };

  /** Whoever leaves a field empty finds the last value there again. What is refused stays, and its field says so. */
  function leave(fields: Element) {
    const refused = ambientNames.filter((name) => typed && !isPossible(name, typed[name]));
    for (const name of ambientNames) {
      const value = typed?.[name];
      // An emptied field holds no number and is passed over, so its stored value survives. An
      // unchanged one is skipped too, or its rounded form would replace the more exact stored
      // value.
      if (typeof value === 'number' && value !== shown[name] && !refused.includes(name))
        setAmbientConditions(name, typedAs[name].to(value));
    }
    // The draft is kept whole while any field is invalid, since dropping it would wipe the refused
    // entry. Valid neighbours have been stored by then.
    if (!fields.querySelector(':invalid')) setTyped(undefined);
  }

  // Blur events bubble in React, so the handler on the fieldset also runs when the focus moves
  // from one field to the next.
  return (
    <ControlBox title="Ambient Conditions">
      <fieldset
        className={source === 'RUNSHEET' ? 'opacity-50' : undefined}
        onBlur={({ currentTarget }) => leave(currentTarget)}
        onKeyDown={({ key, currentTarget }) => key === 'Enter' && leave(currentTarget)}
      >
        <CustomFormContext value={look}>
          <AmbientOverridesInputs ambientConditions={typed ?? shown} setAmbientConditions={setTyped} />
        </CustomFormContext>
      </fieldset>
      <div className="flex gap-4 pt-1">
        {Object.entries(sources).map(([value, label]) => (
          <StyledCheckBox
            key={value}
            label={label}
            checked={source === value}
            onChange={() => choose(value as keyof typeof sources)}
          />
        ))}
      </div>
    </ControlBox>
  );
}
