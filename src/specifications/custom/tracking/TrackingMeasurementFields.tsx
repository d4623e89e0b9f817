/*
 * Gives the form fields of a tracking measurement: its names, description and simulation flag,
 * then two groups of three figures each. Both groups come from one helper that builds the field
 * names from a prefix and an axis.
 */
import { InputFormField } from '../../../ui/stateful-form/InputFormField.tsx';

/**
 * An axis is both the label and the last part of the field name: "defaultCoordinates" and "x" give
 * "defaultCoordinates.x". Renaming one, or changing its case, changes where the form holds the
 * figure.
 */
const figures = (title: string, name: string, axes: readonly string[]) => (
  <fieldset className="min-w-0">
    <legend className="mb-1 font-semibold text-strong">{title}</legend>
    <div className="grid grid-cols-3 gap-x-4">
      {axes.map((axis) => (
        <InputFormField key={axis} name={`${name}.${axis}`} label={axis} as="number" step="any" />
      ))}
    </div>
  </fieldset>
);

/** A point of a part that is measured, and where it is as long as nobody has. */
export const TrackingMeasurementFields = () => (
  <>
    <div className="grid grid-cols-2 gap-x-4">
      <InputFormField name="name" label="Name" />
      <InputFormField name="displayName" label="Display Name" />
    </div>
    <InputFormField name="description" label="Description" as="textarea" />
    <InputFormField name="useInSimulation" label="Use in simulation" as="checkbox" />
    {figures('Default Coordinates', 'defaultCoordinates', ['x', 'y', 'z'])}
    {figures('Default Rotation', 'defaultRotation', ['I', 'J', 'K'])}
  </>
);
