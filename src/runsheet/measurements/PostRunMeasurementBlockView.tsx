/*
 * Lays out the brake and skid measurements of a run, before and after it, with a legend between
 * the two panels of each pair. The panels build group and member names and hand them to the
 * measurement fields, which are bound to the run sheet by those names. The preset buttons take
 * another way: they pass the run sheet's id and an axle to the functions in `presets.ts`, which
 * save the values directly. The names built here and there must therefore agree.
 */
import type { ReactNode } from 'react';
import { corners } from '../../domain/corners.ts';
import { useLatestRunSheet, useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { Button } from '../../ui/Button.tsx';
import { RunSheetBlockContainer } from '../blocks/RunSheetBlockContainer.tsx';
import { type BlockOf, isOpenAtFirst } from '../blocks/run-sheet-style.ts';
import { BrakeLegend, SkidLegend } from './legends.tsx';
import { MeasurementField, MeasurementPointField } from './MeasurementField.tsx';
import { type Axle, applyNewBrakePreset, applyNewSkidPreset, pointsOf } from './presets.ts';

/**
 * Two entries per corner, L before R. The index in this list gives the number that a row shows, so
 * the second corner's L is at place 2 and reads "3: ". A new order would renumber the pads without
 * moving their stored values.
 */
const pads = corners.flatMap((corner) => ['L', 'R'].map((side) => ({ corner, side })));
/**
 * The type is needed: without it the literals widen to `string[]`, and `apply` would not accept
 * them.
 */
const axles: Axle[] = ['Front', 'Rear'];

/**
 * The skid preset turns the axle into its points first, so "New Skid Rear" writes 0.0052 m to
 * `point9` up to `point16` and leaves the front ones alone.
 */
export function PostRunMeasurementBlockView({ block }: { block: BlockOf<'PostRunMeasurementBlock'> }) {
  // Without a run sheet the whole block is left out, its title included.
  const hasRunSheet = useRunSheetContext(({ runSheet }) => !!runSheet);
  if (!hasRunSheet) return null;
  return (
    <RunSheetBlockContainer title="Measurements" defaultOpenState={isOpenAtFirst(block)}>
      <div className="flex flex-col gap-6 px-2 pt-1 pb-2">
        <div className="flex flex-wrap items-start gap-x-8 gap-y-4">
          <BrakePanel when="Pre" />
          <BrakeLegend />
          <BrakePanel when="Post" />
        </div>
        <div className="flex flex-wrap items-start gap-x-8 gap-y-4">
          <SkidPanel title="Skid Measurement:" group="skidPreRunMeasurements">
            <Presets label="New Skid" apply={(id, axle) => applyNewSkidPreset(id, pointsOf[axle])} />
          </SkidPanel>
          <SkidLegend />
          <SkidPanel title="Skid Measurement Post Run:" group="skidPostRunMeasurements" />
        </div>
      </div>
    </RunSheetBlockContainer>
  );
}

/** Only the measurements before the run have heads and presets. */
function BrakePanel({ when }: { when: 'Pre' | 'Post' }) {
  // Decides more than the presets: the panel after the run passes `false` as the table titles, and
  // with them the column heads go too.
  const isBefore = when === 'Pre';
  // "Pre" and "FL" give `brakePreRunMeasurementsFL`, the group that `applyNewBrakePreset` writes
  // to. Disc, wall and pad values of a corner share this one group.
  const groupOf = (corner: string) => `brake${when}RunMeasurements${corner}`;
  return (
    <div className="flex flex-col gap-2">
      {!isBefore && <h4 className="font-medium text-strong">Post Run:</h4>}
      <Table title={isBefore && 'Brake Disc Pre Run:'} heads={['Disc', 'Wall']}>
        {corners.map((corner) => (
          <Row key={corner} label={`${corner}:`}>
            <MeasurementField group={groupOf(corner)} member="hDisc" label={`${when} Run Disc ${corner}`} />
            <MeasurementField group={groupOf(corner)} member="hWall" label={`${when} Run Wall ${corner}`} />
          </Row>
        ))}
      </Table>
      {isBefore && <Presets label="New" of="discs" apply={(id, axle) => applyNewBrakePreset(id, 'disc', axle)} />}
      <Table title={isBefore && 'Brake Pad Pre Run:'} heads={['Top', 'Bottom']}>
        {pads.map(({ corner, side }, place) => (
          <Row key={corner + side} label={`${place + 1}: `} hint={`${corner} ${side}`}>
            {['Top', 'Bottom'].map((end) => (
              <MeasurementField
                key={end}
                group={groupOf(corner)}
                member={`hPad${side}${end}`}
                label={`${when} Run Pad ${place + 1} ${end}`}
              />
            ))}
          </Row>
        ))}
      </Table>
      {isBefore && <Presets label="New" of="pads" apply={(id, axle) => applyNewBrakePreset(id, 'pads', axle)} />}
    </div>
  );
}

/**
 * Caption and column heads stand or fall with the title. With `false` the `heads` are still passed
 * but not drawn, and the table starts with its first row.
 */
const Table = ({ title, heads, children }: { title: string | false; heads: string[]; children: ReactNode }) => (
  <table>
    {title && (
      <>
        <caption className="pb-1 text-left font-medium text-strong">{title}</caption>
        <thead>
          <tr>
            <td />
            {heads.map((head) => (
              <th key={head} scope="col" className="text-center text-2xs font-normal text-muted">
                {head}
              </th>
            ))}
          </tr>
        </thead>
      </>
    )}
    <tbody>{children}</tbody>
  </table>
);

/**
 * Accepts one field or several: wrapping the children in an array and flattening it one level
 * gives a list either way, so that two fields become two cells and a single one becomes one. The
 * index serves as key because the fields of a row keep their order.
 */
const Row = ({ label, hint, children }: { label: string; hint?: string; children: ReactNode[] | ReactNode }) => (
  <tr>
    <th scope="row" className="w-14 text-left font-normal whitespace-nowrap text-muted">
      {label}
      {hint && <span className="text-2xs">{hint}</span>}
    </th>
    {[children].flat().map((field, place) => (
      <td key={place} className="py-0.5 pr-1">
        {field}
      </td>
    ))}
  </tr>
);

interface PresetsProps {
  label: string;
  /** Told to assistive technology, where several buttons have the same text. */
  of?: string;
  /**
   * Called on a click with the run sheet's id and the axle of the button.
   */
  apply: (runSheetID: string, axle: Axle) => void;
}

/** Fill in the values of new parts. */
function Presets({ label, of, apply }: PresetsProps) {
  const isEditable = useRunSheetContext((view) => view.isEditable);
  // A function, called in the click handler and not while rendering, so that the id is read at the
  // moment of the click.
  const latest = useLatestRunSheet();
  if (!isEditable) return null;
  return (
    <div className="flex gap-2">
      {axles.map((axle) => (
        <Button
          key={axle}
          condensed
          aria-label={of && `${label} ${axle}, ${of}`}
          onClick={() => apply(latest().runSheet?._id ?? '', axle)}
        >
          {label} {axle}
        </Button>
      ))}
    </div>
  );
}

interface SkidPanelProps {
  title: string;
  group: 'skidPreRunMeasurements' | 'skidPostRunMeasurements';
  children?: ReactNode;
}

/**
 * Lists the points of the front axle, 1 to 8, before those of the rear, 9 to 16, in the same order
 * as `SkidLegend` draws them. The children follow below the points.
 */
const SkidPanel = ({ title, group, children }: SkidPanelProps) => (
  <fieldset className="flex flex-col gap-1">
    <legend className="pb-1 font-medium text-strong">{title}</legend>
    {[...pointsOf.Front, ...pointsOf.Rear].map((point) => (
      <MeasurementPointField key={point} point={point} group={group} />
    ))}
    {children}
  </fieldset>
);
