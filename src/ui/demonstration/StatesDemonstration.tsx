/*
 * Draws a grid of form controls, one table supplying the props of each column and another the
 * component of each row. StatesDemonstration crosses the two, so every control meets every state.
 * Controls that hold a value go through sample, which gives each cell its own React state: typing
 * in one cell leaves the others as they were.
 */
import { type ComponentType, useState } from 'react';
import { PlainButton } from '../form/PlainButton.tsx';
import { PlainCheckbox } from '../form/PlainCheckbox.tsx';
import { PlainColorPicker } from '../form/PlainColorPicker.tsx';
import { PlainCustomSelect } from '../form/PlainCustomSelect.tsx';
import { PlainInput } from '../form/PlainInput.tsx';
import { PlainTextarea } from '../form/PlainTextarea.tsx';
import type { PlainControlProps } from '../form/usePlainControl.ts';
import { plainOptions } from './demonstrationData.ts';

/**
 * Key order is column order. The seven entries match the repeat(7) in the grid's class; with an
 * eighth, the cells would slip out of their columns.
 */
const states: Record<string, PlainControlProps> = {
  Normal: {},
  'With a tip': { toolTipText: 'Said while the pointer is over the control' },
  'Read-only': { readOnly: true },
  Disabled: { disabled: true },
  Loading: { loading: true },
  Warning: { status: 'warning', toolTipText: 'Worth a second look' },
  Error: { status: 'error', error: 'Only numbers up to 99' },
};

type Sample<V> = PlainControlProps & { value: V; onChange: (value: V) => void };
/**
 * Called while the module loads, so each Held stays the same component. Called during a render, it
 * would yield a new type each time, and React would remount the cell and lose its value.
 */
const sample = <V,>(Control: ComponentType<Sample<V>>, start: V) =>
  function Held(props: PlainControlProps) {
    const [value, setValue] = useState(start);
    // These two follow the spread so that the held value and its setter win over anything in
    // props.
    return <Control {...props} value={value} onChange={setValue} />;
  };

const controls: Record<string, ComponentType<PlainControlProps>> = {
  Text: sample<string>((props) => <PlainInput {...props} />, 'Medium stint'),
  'Empty text': sample<string>((props) => <PlainInput {...props} placeholder="Placeholder" />, ''),
  Number: sample<string>((props) => <PlainInput {...props} type="number" suffix="mm" textAlign="right" />, '12.5'),
  Time: sample<string>((props) => <PlainInput {...props} type="datetime-local" />, '2026-09-12T14:02'),
  // Not wrapped in sample, since a browser lets no script fill in the value of a file input.
  File: (props) => <PlainInput {...props} type="file" />,
  'Long text': sample<string>((props) => <PlainTextarea {...props} rows={2} />, 'Push in the middle of T4'),
  'One of a list': sample<string | null>(
    (props) => <PlainCustomSelect {...props} select="single" options={plainOptions} nullable />,
    'test',
  ),
  'Some of a list': sample<string[]>(
    (props) => <PlainCustomSelect {...props} select="multiple" options={plainOptions} />,
    ['test', 'test3'],
  ),
  Colour: sample<string | null>((props) => <PlainColorPicker {...props} />, '#388e3c'),
  'No colour': sample<string | null>((props) => <PlainColorPicker {...props} />, null),
  'Yes or no': sample<boolean>((props) => <PlainCheckbox {...props} />, true),
  Button: (props) => (
    <PlainButton {...props} type="button" variant="primary">
      Button
    </PlainButton>
  ),
};

/** One row a control, one column a state. */
export const StatesDemonstration = () => (
  <div className="grid grid-cols-[auto_repeat(7,minmax(0,1fr))] items-center gap-2">
    <span />
    {Object.keys(states).map((state) => (
      <span key={state} className="text-2xs text-muted">
        {state}
      </span>
    ))}
    {Object.entries(controls).map(([name, Control]) => [
      <span key={name}>{name}</span>,
      ...Object.entries(states).map(([state, props]) => (
        <Control key={name + state} aria-label={`${name}, ${state}`} {...props} />
      )),
    ])}
  </div>
);
