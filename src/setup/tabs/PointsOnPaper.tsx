/*
 * Draws one group of measurement points as a plain table without inputs. The heads and the cells
 * of each row run over the same list of axes, which keeps them in step. The points passed in give
 * only ids and labels; the figures are looked up in the setup, by a path made from the point's id
 * and the name of the axis.
 */
import { chassisPointPath } from '../../api/edits/part-values.ts';
import { valueAt } from '../../api/edits/record-path.ts';
import type { AllChassisMeasurementSpecVars } from '../../api/generated/types.ts';
import { suffixForTypedUnit } from '../../domain/display-units.ts';
import { fieldText } from '../../domain/field-text.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';

/**
 * Here name is the place of the value within its point, such as 'orientation.rotation.I'. Where
 * isLength is false, the head shows "[-]" and the figure is formatted without a unit.
 */
const axes = [
  ...['x', 'y', 'z'].map((axis) => ({ axis, name: `location.coordinates.${axis}`, isLength: true })),
  ...['I', 'J', 'K'].map((axis) => ({ axis, name: `orientation.rotation.${axis}`, isLength: false })),
];

interface PointsOnPaperProps {
  group: string;
  points: readonly AllChassisMeasurementSpecVars[];
  typedUnit: TypedUnit;
}

/** A group of measurement points, with all that was measured there. */
export function PointsOnPaper({ group, points, typedUnit }: PointsOnPaperProps) {
  // The whole setup is selected because each cell reads another path in it.
  const setup = useSetupFlexContext(({ carSetup }) => carSetup);
  return (
    <table className="w-full text-right text-sm tabular-nums">
      <thead className="border-b border-line text-xs text-muted">
        <tr>
          <th className="px-1.5 text-left font-semibold text-strong">{group}</th>
          {axes.map(({ axis, isLength }) => (
            <th key={axis} className="px-1.5 font-normal">
              {axis} [{isLength ? suffixForTypedUnit(typedUnit) : '-'}]
            </th>
          ))}
        </tr>
      </thead>
      <tbody className="divide-y divide-line-soft">
        {points.map(({ _id, displayName, name }) => (
          <tr key={_id}>
            <td className="px-1.5 text-left">{displayName || name}</td>
            {axes.map(({ axis, name, isLength }) => (
              <td key={axis} className="px-1.5">
                {fieldText(valueAt(setup, chassisPointPath(_id, name)), isLength ? { typedUnit } : {})}
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  );
}
