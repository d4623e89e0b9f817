/*
 * Draws the form for an aero element: its name, type, interpolation method and a table of
 * positions with their coefficients. The chosen type is watched, and it decides which methods are
 * offered and which columns the table has. All parts read the surrounding form's context, so they
 * have to be rendered inside one. Repeated names or position values bring up warnings here, which
 * do not themselves stop a submit.
 */
import { useState } from 'react';
import { useFormContext, useWatch } from 'react-hook-form';
import { WarningMessage } from '../../../ui/WarningMessage.tsx';
import { CanopyModelButton } from '../../canopy/CanopyModelButton.tsx';
import { DeprecatedSockets } from '../../fields/DeprecatedSockets.tsx';
import { EnumField } from '../../fields/EnumField.tsx';
import { RowsField } from '../../fields/RowsField.tsx';
import { numberColumn, textColumn } from '../../fields/row-columns.tsx';
import { SpecField } from '../../fields/SpecField.tsx';
import { type AeroRow, type AeroType, figureLabels, figuresOf } from './aero-form.ts';

/** The element of a package that can have a model of the outside simulation service. */
export const AERO_MAP = 'AeroMap';

/**
 * The later methods are listed but disabled, so a stored one can still be displayed though nobody
 * can pick it. STRICT has an empty entry because the record needs one for each type; its select is
 * not rendered.
 */
const methods: Record<AeroType, { offered: string[]; later?: string[] }> = {
  STRICT: { offered: [] },
  INTERPOLATE: { offered: ['CLOSEST', 'LINEAR', 'NONE'], later: ['POLYNOMIAL', 'SPLINE'] },
  POLYNOMIAL: { offered: ['AFLAP', 'CLOSEST', 'LINEAR', 'NONE'] },
};

export function AeroElementForm({ isCreation }: { isCreation: boolean }) {
  const { getValues } = useFormContext();
  // Decided once, when the form is first rendered. If it followed the name, typing "AeroMap" into
  // another element would disable the field in the middle of editing.
  const [isMap] = useState(() => !isCreation && getValues('name') === AERO_MAP);
  // Falls back to the same type as figuresOf does, so the method list and the table agree when
  // none is set.
  const type: AeroType = useWatch({ name: 'aeroElementType' }) ?? 'POLYNOMIAL';
  return (
    <div className="flex w-192 max-w-full flex-col gap-2">
      {isMap && <MapModel />}
      <div className="grid grid-cols-[minmax(0,1fr)_auto] items-center gap-4">
        <SpecField name="name" label="Name" required disabled={isMap} />
        {!isCreation && <SpecField name="decommissioned" label="Decommissioned" as="checkbox" />}
      </div>
      <DeprecatedSockets sockets={useWatch({ name: 'allowableSockets' })} />
      <div className="grid grid-cols-3 items-center gap-x-4">
        <EnumField name="aeroElementType" label="Type" isAlwaysSet values={['INTERPOLATE', 'POLYNOMIAL', 'STRICT']} />
        {type !== 'STRICT' && (
          <SpecField name="aeroElementInterpolationMethod" label="Interpolation Method" as="select">
            {methods[type].offered.map((method) => (
              <option key={method}>{method}</option>
            ))}
            {methods[type].later?.map((method) => (
              <option key={method} disabled>
                {method}
              </option>
            ))}
          </SpecField>
        )}
        {type === 'POLYNOMIAL' && <SpecField name="attachable" label="Attachable" as="checkbox" />}
      </div>
      <AeroElementOptionsTable type={type} />
    </div>
  );
}

function MapModel() {
  // Watched and not read once, so the button follows the form when the models change.
  const [_id, simulationModels] = useWatch({ name: ['_id', 'simulationModels'] });
  return (
    <div>
      <CanopyModelButton
        modelType="AEROMAP"
        specification={{ _id, simulationModels }}
        hasModel={!!simulationModels?.canopy}
      />
    </div>
  );
}

/**
 * A set keeps equal values once: [1, 1, 2] leaves two of three, so something is repeated. An empty
 * list has no repeats.
 */
const hasRepeated = (values: readonly unknown[]) => new Set(values).size < values.length;

/** The positions of an element, from which a setup chooses, each with its coefficients. */
function AeroElementOptionsTable({ type }: { type: AeroType }) {
  // Blank entries count as equal in the checks below: two new rows, both with the name '', already
  // bring up the warning about names, and two rows without a position value the one about values.
  const rows: AeroRow[] = useWatch({ name: 'rows' }) ?? [];
  const isStrict = type === 'STRICT';
  // Changing the type swaps the columns but leaves the hidden figures in the rows. STRICT has no
  // positions, so the check for repeated position values is skipped for it.
  const figures = figuresOf(type);
  return (
    <>
      {hasRepeated(rows.map(({ name }) => name ?? '')) && (
        <WarningMessage condensed text="Duplicate Position Names detected. Please remove." />
      )}
      {figures.includes('positions') && hasRepeated(rows.map(({ positions }) => positions ?? null)) && (
        <WarningMessage condensed text="Duplicate Position Values detected. Please remove." />
      )}
      <RowsField
        name="rows"
        title="Options"
        hint={
          type === 'POLYNOMIAL'
            ? 'Coefficients should be specified in increasing polynomial order (ie a0, a1, ..., an)'
            : undefined
        }
        newRow={{ name: '' }}
        addText="Add row"
        removeText="Delete row"
        columns={[
          textColumn('name', 'Position Name', { required: isStrict }),
          ...figures.map((figure) => numberColumn(figure, figureLabels[figure], { required: isStrict })),
        ]}
      />
    </>
  );
}
