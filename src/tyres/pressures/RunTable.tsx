/*
 * Shows, run by run, the pressures of a tyre set from the start through the bleeds to the new
 * reference pressure. Each run goes with the settings and the plan into calculateRunPressures, and
 * RunRows merely spreads the result over the columns. A second row, switched on in the header,
 * gives the same run at reference temperatures. Nothing can be edited here; a change to the plan,
 * the settings or a run leads to a new calculation.
 */
import { useMemo } from 'react';
import { type Corner, corners } from '../../domain/corners.ts';
import { fixedText } from '../../domain/numbers.ts';
import { pressureFromSI } from '../../domain/si.ts';
import { timeString } from '../../domain/time.ts';
import { findBestLapTime, isLapTime } from '../../runs/data/best-laps.ts';
import { IconButton } from '../../ui/Button.tsx';
import { Info } from '../../ui/icons.ts';
import { CornerGrid, Pressure, Temperature } from './CornerGrid.tsx';
import { usePressureSheet, useSettings } from './PressureSheet.tsx';
import { HeadCell, PressureTable, ValueCell } from './PressureTable.tsx';
import type { PressureRun } from './TyreSetPressures.tsx';
import {
  type CornerPressures,
  calculateRunPressures,
  type RunPressures,
  type TyreSetupPlan,
} from './tyre-pressures.ts';
import { useReferenceTexts } from './useReferenceTexts.ts';

interface RunTableProps {
  plan: TyreSetupPlan;
  runs: readonly PressureRun[];
}

/** What the runs of a tyre set say about its next pressures. */
export function RunTable({ plan, runs }: RunTableProps) {
  const { rim, textOf } = useReferenceTexts();
  // Used in two headings, for the track adjustment and for the new reference pressure, since both
  // relate to the expected track temperature and not to the reference one.
  const expected = textOf(plan.TTrackExpected);
  // A set without runs keeps its place with one blank row and no headings. The return stands below
  // the hook call, which has to run on each render.
  if (!runs.length)
    return (
      <PressureTable>
        <tr className="h-8">
          <ValueCell />
        </tr>
      </PressureTable>
    );
  // Ten headings, matched by position with the cells that RunRows writes. A new column needs a
  // heading here and a cell in both rows of a run, even if one of them is empty.
  return (
    <PressureTable
      head={
        <>
          <HeadCell>Protocol Data:</HeadCell>
          <HeadCell toolTip="Data from the runsheet. Shows setup pressure from plan in italics when not set in runsheet.">
            Run Start Data
          </HeadCell>
          <HeadCell toolTip="Track temperature as measured in the runsheet">TTrack</HeadCell>
          <HeadCell
            toolTip={`Cold / Hot bleed for measured track temperature\nrunsheet vs expected: ${expected}\n Using run length factor from setup (${plan.rTrackTemperature ?? 0})`}
          >
            TTrack
            <br />
            Adjust
          </HeadCell>
          <HeadCell>
            <span className="inline-flex items-center gap-1">
              Pre Run Bleed
              <IconButton
                small
                icon={Info}
                label="Order of pre run bleed temperatures"
                toolTip={
                  'Order of pre run bleed temperatures\n 1. as speficied in runsheet\n 2. tyre start tempeature in runsheet\n 3. tyre set setup temperature'
                }
              />
            </span>
          </HeadCell>
          <HeadCell toolTip={'Straight: target pressure from runsheet\nItalics: target pressure from plan'}>
            Target Pressure
          </HeadCell>
          <HeadCell toolTip="Data from runsheet">Post Run Data</HeadCell>
          <HeadCell toolTip="Difference between target pressure and runsheet data">Delta to Target</HeadCell>
          <HeadCell
            toolTip={`New reference pressure to achieve target based on this run's data\nRim: ${rim} Track: ${expected}`}
          >
            New Reference
            <br />
            Pressure
          </HeadCell>
          <HeadCell>Post Run Bleed</HeadCell>
        </>
      }
    >
      {runs.map((run) => (
        <RunRows key={run._id} run={run} plan={plan} />
      ))}
    </PressureTable>
  );
}

/** "Run: 3 | 7 Laps | Best: 1:58.204" */
function runLabel({ NRun, laps }: Pick<PressureRun, 'NRun' | 'laps'>) {
  // Missing laps count as 0, and a best time that isLapTime rejects leaves its part blank instead
  // of being formatted. A run with neither number nor laps still keeps the three parts of the
  // label.
  const { bestLapTime } = findBestLapTime(laps);
  const best = isLapTime(bestLapTime) ? timeString(bestLapTime) : '';
  return `Run: ${NRun ?? ''} | ${laps?.length ?? 0} Laps | Best: ${best}`;
}

function RunRows({ run, plan }: { run: PressureRun; plan: TyreSetupPlan }) {
  const settings = useSettings();
  const showsReference = usePressureSheet((view) => view.showsReference);
  // Recalculated for this run alone when its own record changes, as long as the other runs, the
  // plan and the settings keep their identity.
  const result = useMemo(() => calculateRunPressures(settings, plan, run), [settings, plan, run]);
  const toolTip = useReferenceToolTip(result);
  // Turns a result name into the per-corner function that CornerGrid expects: at('startPressure')
  // called with a corner reads result.corners[corner].startPressure. A name that is not part of
  // CornerPressures does not compile.
  const at = (name: keyof CornerPressures) => (corner: Corner) => result.corners[corner][name];
  // The same rim temperature stands beside the four pressures, because the figures of this row are
  // stated at reference conditions and not at those measured on each tyre.
  const atReference = (name: keyof CornerPressures) => (
    <ValueCell>
      <CornerGrid pressure={at(name)} temperature={() => settings.TRimReference} />
    </ValueCell>
  );
  // One or two table rows without an element around them, as they become direct children of the
  // table body. The second row fills the same ten columns, with empty cells under TTrack, Target
  // Pressure, Post Run Data and New Reference, which have no counterpart at reference
  // temperatures; coldDelta stands under Delta to Target.
  return (
    <>
      <tr>
        <ValueCell className="text-strong">{runLabel(run)}</ValueCell>
        <ValueCell toolTip={toolTip}>
          <CornerGrid pressure={at('startPressure')} temperature={at('startTemperature')} />
        </ValueCell>
        <ValueCell>
          {/* As wide as the figure with its unit. */}
          <span className="flex w-max">
            <Temperature of={result.trackTemperature} />
          </span>
        </ValueCell>
        <ValueCell>
          <Pressure of={result.trackAdjustment} />
        </ValueCell>
        <ValueCell>
          <CornerGrid pressure={at('preRunBleedPressure')} temperature={at('preRunBleedTemperature')} />
        </ValueCell>
        <ValueCell>
          <CornerGrid pressure={at('targetPressure')} />
        </ValueCell>
        <ValueCell>
          <CornerGrid pressure={at('postRunPressure')} temperature={at('postRunTemperature')} />
        </ValueCell>
        <ValueCell>
          <CornerGrid pressure={at('deltaToTarget')} temperature={at('postRunTemperature')} />
        </ValueCell>
        <ValueCell className="bg-warning-soft text-warning [&_*]:text-warning">
          <CornerGrid pressure={at('newReferencePressure')} temperature={() => settings.TRimReference} />
        </ValueCell>
        <ValueCell
          toolTip={
            'Order of post run bleed temperatures\n 1. as speficied in runsheet\n2. tyre post run tempeature in runsheet'
          }
        >
          <CornerGrid pressure={at('postRunBleedPressure')} temperature={at('postRunBleedTemperature')} />
        </ValueCell>
      </tr>
      {showsReference && (
        <tr className="bg-surface">
          <ValueCell className="text-muted">At Reference temperatures</ValueCell>
          {atReference('referencePressure')}
          <ValueCell />
          <ValueCell>
            <span className="flex w-max gap-1">
              <Pressure of={result.trackAdjustmentAtReference} />
              <Temperature of={settings.TRimReference} />
            </span>
          </ValueCell>
          {atReference('referenceAfterPreRunBleed')}
          <ValueCell />
          <ValueCell />
          {atReference('coldDelta')}
          <ValueCell />
          {atReference('referenceAfterPostRunBleed')}
        </tr>
      )}
    </>
  );
}

/**
 * Makes the reference pressures readable from the start data even while the second row is hidden.
 */
function useReferenceToolTip(result: RunPressures) {
  const unit = usePressureSheet(({ pressureUnit }) => pressureUnit);
  const { rim, track } = useReferenceTexts();
  // Destructuring relies on corners running front left, front right, rear left, rear right;
  // another order would put figures on the wrong wheel without any error. Pressures are held in SI
  // units, so 180000 Pa is turned into 1.8 with bar chosen. A missing or NaN pressure is replaced
  // by 0 and so reads as zero here, while the grid is handed the value as it is.
  const [FL, FR, RL, RR] = corners.map((corner) =>
    fixedText(pressureFromSI(result.corners[corner].referencePressure || 0, unit), 2),
  );
  // The line breaks repeat the layout of the grid: front pair above rear pair.
  return `Reference pressure \n (Rim: ${rim} Track: ${track})\n${FL} | ${FR}\n${RL} | ${RR}`;
}
