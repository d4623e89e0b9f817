/*
 * Picks the view for one block of a run sheet style by the block's __typename and hands it the
 * block. The table of views is typed by BlockKind, so a kind added there without a view here does
 * not compile. At run time the kind comes with the data, and one that the table lacks ends in
 * assertUnreachable instead of leaving an empty cell.
 */
import type { ComponentType } from 'react';
import { assertUnreachable } from '../../domain/guards.ts';
import { BlankingBlockView } from '../blocks/BlankingBlockView.tsx';
import { BrakesBlockView } from '../blocks/BrakesBlockView.tsx';
import { CommentBlockView, DoubleCommentBlockView } from '../blocks/CommentBlockViews.tsx';
import { LapTypeCountBlockView } from '../blocks/LapTypeCountBlockView.tsx';
import type { BlockKind, BlockViewProps, RunSheetStyleBlock } from '../blocks/run-sheet-style.ts';
import { WeatherBoxBlockView } from '../blocks/weather/WeatherBoxBlockView.tsx';
import { FuelBlockView } from '../energy/FuelBlockView.tsx';
import { IssueBlockView } from '../issues/IssueBlockView.tsx';
import { JobListBlockView } from '../jobs/JobListBlockView.tsx';
import { MiniJobListBlockView } from '../jobs/MiniJobListBlockView.tsx';
import { RunKPITableBlockView } from '../kpis/RunKPITableBlockView.tsx';
import { LapTableBlockView } from '../laps/LapTableBlockView.tsx';
import { LapTimeThresholdsBlockView } from '../laps/thresholds/LapTimeThresholdsBlockView.tsx';
import { PostRunMeasurementBlockView } from '../measurements/PostRunMeasurementBlockView.tsx';
import { SetupChangesBlockView } from '../setup/SetupChangesBlockView.tsx';
import { SetupSheetBlockView } from '../setup/SetupSheetBlockView.tsx';
import { TyreTableBlockView } from '../tyres/TyreTableBlockView.tsx';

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
  SetupChangesBlock: SetupChangesBlockView,
  SetupSheetBlock: SetupSheetBlockView,
  TyreTableBlock: TyreTableBlockView,
  WeatherBoxBlock: WeatherBoxBlockView,
};

interface RunSheetBlockSwitchProps {
  /**
   * A style's list of blocks may hold null, so null is taken here too.
   */
  block?: RunSheetStyleBlock | null;
  lapManual?: boolean;
}

export function RunSheetBlockSwitch({ block, lapManual }: RunSheetBlockSwitchProps) {
  if (!block) return null;
  // Looked up by a union of kinds, the table gives a union of components, which TypeScript will
  // not render with a block of unknown kind. The cast turns it into one component for every kind,
  // and adds the undefined that a kind outside the table gives.
  const View = views[block.__typename] as ComponentType<BlockViewProps<BlockKind>> | undefined;
  // A lookup narrows nothing, so the kind has to be cast to never by hand.
  return View ? <View block={block} lapManual={lapManual} /> : assertUnreachable(block.__typename as never);
}
