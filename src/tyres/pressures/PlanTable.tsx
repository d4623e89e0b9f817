/*
 * Lays out the plan of one tyre set as a table with a single row, mixing editable fields with
 * calculated pressures. The fields save under the path of the plan; the theoretical set-up
 * pressures and the reference check are worked out from the sheet's coefficients and the plan, and
 * are read-only. Once a saved value comes back as a new plan or new settings, the calculated cells
 * follow. Units and the optional last column come from the surrounding pressure sheet, so the
 * table must be rendered inside its provider.
 */
import { useMemo } from 'react';
import type { Path } from '../../api/edits/record-path.ts';
import { suffixForTypedUnit } from '../../domain/display-units.ts';
import type { TypedUnit } from '../../domain/units.ts';
import type { ServerValue } from '../../domain/values.ts';
import { CornerGrid, Corners, psiText } from './CornerGrid.tsx';
import { PressureSheetField, usePressureSheet, useSettings } from './PressureSheet.tsx';
import { HeadCell, PressureTable, ValueCell } from './PressureTable.tsx';
import { planValuePath } from './plan-paths.ts';
import { referencePressureChecks, type TyreSetupPlan, theoreticalSetupPressures } from './tyre-pressures.ts';
import { useReferenceTexts } from './useReferenceTexts.ts';

interface PlanTableProps {
  plan: TyreSetupPlan;
  path: Path;
}

/** What is planned for a tyre set, and the set-up pressures that follow from it. */
export function PlanTable({ plan, path }: PlanTableProps) {
  const settings = useSettings();
  const showsReference = usePressureSheet((view) => view.showsReference);
  const { rim, track } = useReferenceTexts();
  // Both results are kept until the settings or the plan change as objects, so a plan altered in
  // place would leave old pressures on screen.
  const setup = useMemo(() => theoreticalSetupPressures(settings, plan), [settings, plan]);
  // Calculated even while its column is hidden, because a hook may not be called conditionally.
  const check = useMemo(() => referencePressureChecks(settings, plan), [settings, plan]);
  const ofCorners = { plan, path };
  // Headings and cells are two separate lists matched only by position: eight fixed columns, and a
  // ninth that both lists add under the same showsReference condition. A column added to one list
  // needs its partner at the same place in the other.
  return (
    <PressureTable
      head={
        <>
          <HeadCell toolTip="Target pressure on track">Target Pressure</HeadCell>
          <HeadCell toolTip="Theoretical cold pressure at reference temperatures (track & rim) to achieve target pressure">
            Reference Pressure
          </HeadCell>
          <HeadCell className="w-full min-w-32">Comment</HeadCell>
          <HeadCell>
            Expected
            <br />
            TTrack
          </HeadCell>
          <HeadCell toolTip="Selected run type (short or long)">RunType</HeadCell>
          <HeadCell toolTip="Rim temperature at tyre pressure setup">Setup Temp</HeadCell>
          <HeadCell toolTip="Pressue at setup rim temp to achieve target pressure">
            Setup Pressure
            <br />
            (theoretical)
          </HeadCell>
          <HeadCell>
            Setup Pressure
            <br />
            (measured)
          </HeadCell>
          {showsReference && (
            <HeadCell
              toolTip={`Measured pressures back calculated to reference conditions. Rim: ${rim} Track: ${track}`}
            >
              Reference
              <br />
              Pressure check
            </HeadCell>
          )}
        </>
      }
    >
      <tr>
        <ValueCell>
          <CornerFields {...ofCorners} name="pTyreTarget" label="Target Pressure" />
        </ValueCell>
        <ValueCell>
          <CornerFields {...ofCorners} name="pTyreReference" label="Reference Pressure" />
        </ValueCell>
        <ValueCell>
          <PlanField path={path} name="comment" label="Comment" />
        </ValueCell>
        <ValueCell className="min-w-18">
          <TemperatureField path={path} name="TTrackExpected" label="Expected TTrack" />
        </ValueCell>
        <ValueCell className="min-w-26">
          <RunType path={path} stored={plan.rTrackTemperature} />
        </ValueCell>
        <ValueCell>
          <Corners>
            {(corner) => (
              <span className="w-15">
                <TemperatureField path={path} name={`TRimSetup.${corner}`} label={`Setup Temp ${corner}`} />
              </span>
            )}
          </Corners>
        </ValueCell>
        <ValueCell>
          <CornerGrid pressure={(corner) => setup[corner]} />
        </ValueCell>
        <ValueCell>
          <CornerFields {...ofCorners} name="pTyreSetup" label="Setup Pressure" />
        </ValueCell>
        {showsReference && (
          <ValueCell>
            <CornerGrid pressure={(corner) => check[corner]} />
          </ValueCell>
        )}
      </tr>
    </PressureTable>
  );
}

interface PlanFieldProps {
  path: Path;
  /**
   * May be dotted to reach a single corner, as in `TRimSetup.${corner}`; the same text goes to
   * planValuePath and to the field.
   */
  name: string;
  label: string;
  typedUnit?: TypedUnit;
  limitDecimals?: number;
  tyrePressureShorthand?: boolean;
  tooltip?: string;
  hideUnits?: boolean;
}

function PlanField({ path, name, label, ...kind }: PlanFieldProps) {
  // Memoised so that the field gets the same path object on each render while path and name stay
  // the same.
  const valuePath = useMemo(() => planValuePath(path, name), [path, name]);
  return <PressureSheetField {...kind} name={name} path={valuePath} aria-label={label} />;
}

function TemperatureField(props: Pick<PlanFieldProps, 'path' | 'name' | 'label'>) {
  const unit = usePressureSheet(({ temperatureUnit }) => temperatureUnit);
  return <PlanField {...props} typedUnit={{ type: 'TEMPERATURE', unit }} />;
}

/**
 * The names are limited to plan members that hold one pressure per corner, since CornerFields
 * looks them up by corner.
 */
type CornerFieldsProps = PlanTableProps & { name: 'pTyreTarget' | 'pTyreReference' | 'pTyreSetup'; label: string };

function CornerFields({ plan, path, name, label }: CornerFieldsProps) {
  const unit = usePressureSheet(({ pressureUnit }) => pressureUnit);
  return (
    <Corners>
      {(corner) => {
        // Read for the psi tooltip alone; the field itself is given a path and a name, not this
        // value. A missing or zero pressure gets no tooltip.
        const value = plan[name]?.[corner];
        return (
          <span className="w-12">
            <PlanField
              path={path}
              name={`${name}.${corner}`}
              label={`${label} ${corner}`}
              typedUnit={{ type: 'PRESSURE', unit }}
              tyrePressureShorthand
              hideUnits
              tooltip={unit === 'PSI' && value ? psiText(value) : undefined}
            />
          </span>
        );
      }}
    </Corners>
  );
}

/** The plan holds the coefficient that the run type had when it was chosen, which may be none of today's. */
function RunType({ path, stored }: { path: Path; stored: number | null }) {
  const { rTrackTempLongRun, rTrackTempShortRun } = useSettings();
  const valuePath = useMemo(() => planValuePath(path, 'rTrackTemperature'), [path]);
  // Used to tell whether the stored coefficient still belongs to an option. With 900 stored, Long
  // since changed to 1000 and Short at 500, the list is 0, 1000, 500; 900 is not in it, so a
  // further option showing 900 with its unit is added and the select can still display what is
  // stored. A coefficient of zero gets no option of its own, as it would have the same value as
  // Not Set.
  const choices = [0, rTrackTempLongRun, rTrackTempShortRun];
  return (
    <PressureSheetField
      name="rTrackTemperature"
      path={valuePath}
      type="select"
      savesChoice
      aria-label="RunType"
      converter={runTypeConverter}
      textColour={stored ? undefined : 'var(--color-error)'}
    >
      <option value="0" className="text-error!">
        Not Set
      </option>
      {!!rTrackTempLongRun && <option value={rTrackTempLongRun}>Long</option>}
      {!!rTrackTempShortRun && <option value={rTrackTempShortRun}>Short</option>}
      {!!stored && !choices.includes(stored) && <option value={stored}>{`${stored} ${perKelvin}`}</option>}
    </PressureSheetField>
  );
}

/**
 * Fixed to pascals whatever unit is chosen for the sheet, because the extra option prints the
 * stored number unconverted.
 */
const perKelvin = `${suffixForTypedUnit({ type: 'PRESSURE', unit: 'PASCALS' })}/K`;

const runTypeConverter = {
  // A plan without a coefficient has to select the option with value 0, Not Set, which is also
  // coloured as an error.
  fromServer: (stored: ServerValue) => stored ?? 0,
  // A select hands over its option value as text, so "900" becomes 900 before it is saved.
  // Choosing Not Set therefore saves 0, not null, and RunType treats both as unset.
  toServer: (entered: ServerValue) => Number(entered),
};
