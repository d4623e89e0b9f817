/*
 * Picks the component that draws a block of a run sheet style, by looking up the block's
 * `__typename` in a table. The table's type demands an entry for each kind, so a new kind in the
 * generated types fails to compile until a view is added. It is filled once, when the module
 * loads, and that matters for the entries made by `notBuiltYet`: called during a render, it would
 * give React a new component type each time, and the block would lose its state.
 */
import type { ComponentType } from 'react';
import { assertUnreachable } from '../../domain/guards.ts';
import { FuelBlockView } from '../energy/FuelBlockView.tsx';
import { IssueBlockView } from '../issues/IssueBlockView.tsx';
import { JobListBlockView } from '../jobs/JobListBlockView.tsx';
import { MiniJobListBlockView } from '../jobs/MiniJobListBlockView.tsx';
import { RunKPITableBlockView } from '../kpis/RunKPITableBlockView.tsx';
import { LapTableBlockView } from '../laps/LapTableBlockView.tsx';
import { LapTimeThresholdsBlockView } from '../laps/thresholds/LapTimeThresholdsBlockView.tsx';
import { PostRunMeasurementBlockView } from '../measurements/PostRunMeasurementBlockView.tsx';
import { BlankingBlockView } from './BlankingBlockView.tsx';
import { BrakesBlockView } from './BrakesBlockView.tsx';
import { CommentBlockView, DoubleCommentBlockView } from './CommentBlockViews.tsx';
import { LapTypeCountBlockView } from './LapTypeCountBlockView.tsx';
import { notBuiltYet } from './notBuiltYet.tsx';
import type { BlockKind, BlockOf, RunSheetStyleBlock } from './run-sheet-style.ts';
import { WeatherBoxBlockView } from './weather/WeatherBoxBlockView.tsx';

/**
 * `Kind` ties a view to its own block type, so the table can't pair a kind with the view of
 * another.
 */
export interface BlockViewProps<Kind extends BlockKind> {
  block: BlockOf<Kind>;
  /** Laps are typed in by hand. Only the lap table asks. */
  lapManual: boolean;
}

/** What shows each kind of block. */
const views: { [Kind in BlockKind]: ComponentType<BlockViewProps<Kind>> } = {
  BlankingBlock: BlankingBlockView,
  BrakesBlock: BrakesBlockView,
  CommentBlock: CommentBlockView,
  DoubleCommentBlock: DoubleCommentBlockView,
  FuelBlock: FuelBlockView,
  IssueBlock: IssueBlockView,
  JobListBlock: JobListBlockView,
  LapTableBlock: LapTableBlockView,
  LapTimeThresholdsBlock: LapTimeThresholdsBlockView,
  LapTypeCountBlock: LapTypeCountBlockView,
  MiniJobListBlock: MiniJobListBlockView,
  PostRunMeasurementBlock: PostRunMeasurementBlockView,
  RunKPITableBlock: RunKPITableBlockView,
  SetupChangesBlock: notBuiltYet('Setup Changes'),
  SetupSheetBlock: notBuiltYet('Setup'),
  TyreTableBlock: notBuiltYet('Tyres'),
  WeatherBoxBlock: WeatherBoxBlockView,
};

interface RunSheetBlockSwitchProps {
  block?: RunSheetStyleBlock | null;
  lapManual: boolean;
}

/**
 * An absent block draws nothing. All views get the same two props, whether they use `lapManual` or
 * not.
 */
export function RunSheetBlockSwitch({ block, lapManual }: RunSheetBlockSwitchProps) {
  if (!block) return null;
  // TypeScript can't see that the looked-up view and this block are of the same kind, hence the
  // cast. It adds `undefined` because data at run time may bring a kind that the types don't know,
  // and that case ends in `assertUnreachable`.
  const View = views[block.__typename] as ComponentType<BlockViewProps<BlockKind>> | undefined;
  return View ? <View block={block} lapManual={lapManual} /> : assertUnreachable(block.__typename as never);
}
