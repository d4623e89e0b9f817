import type { EnumGenericRunSheetStyleBlockType } from '../../api/generated/enumerations/EnumGenericRunSheetStyleBlockType.ts';
import type { RunSheetStyleBlockInput, RunSheetStyleBlocksVars, RunSheetStyleVars } from '../../api/generated/types.ts';
import { assertUnreachable, notNullish } from '../../domain/guards.ts';

/** One block of a run sheet style, told apart by `__typename`. */
export type RunSheetStyleBlock = RunSheetStyleBlocksVars;

export type BlockKind = RunSheetStyleBlock['__typename'];
export type BlockOf<Kind extends BlockKind> = Extract<RunSheetStyleBlock, { __typename: Kind }>;

export type RunSheetStyle = RunSheetStyleVars;

export interface BlockViewProps<Kind extends BlockKind> {
  block: BlockOf<Kind>;
  /** Laps are typed in by hand; undefined where nobody can choose that. Only the lap table asks. */
  lapManual?: boolean;
}

/** The names under which the server takes the kinds. */
const inputTypes: Record<BlockKind, EnumGenericRunSheetStyleBlockType> = {
  BlankingBlock: 'BLANKING',
  BrakesBlock: 'BRAKES',
  CommentBlock: 'COMMENT',
  DoubleCommentBlock: 'DOUBLE_COMMENT',
  FuelBlock: 'FUEL',
  IssueBlock: 'ISSUE',
  JobListBlock: 'JOB_LIST',
  LapTableBlock: 'LAP_TABLE',
  LapTimeThresholdsBlock: 'LAP_TIME_THRESHOLDS',
  LapTypeCountBlock: 'LAP_TYPE_COUNT',
  MiniJobListBlock: 'MINI_JOBLIST',
  PostRunMeasurementBlock: 'POST_RUN_MEASUREMENT',
  RunKPITableBlock: 'RUN_KPI_TABLE',
  SetupChangesBlock: 'SETUP_CHANGES',
  SetupSheetBlock: 'SETUP_SHEET',
  TyreTableBlock: 'TYRE_TABLE',
  WeatherBoxBlock: 'WEATHER_BOX',
};

export const blockKinds = Object.keys(inputTypes) as BlockKind[];

/** The kinds whose blocks a run sheet shows folded, unless the style says otherwise. */
const foldedKinds: readonly BlockKind[] = [
  'LapTimeThresholdsBlock',
  'LapTypeCountBlock',
  'PostRunMeasurementBlock',
  'RunKPITableBlock',
  'SetupChangesBlock',
  'SetupSheetBlock',
];

/** Is a block open when its run sheet opens? */
export const isOpenAtFirst = ({ __typename, defaultOpenState }: RunSheetStyleBlock): boolean =>
  defaultOpenState ?? !foldedKinds.includes(__typename);

/** Blocks as the server takes them when a style is saved. It replaces the whole list, so nothing may be missing here. */
export const toRunSheetStyleBlocksInput = (
  blocks: readonly (RunSheetStyleBlock | null | undefined)[],
): RunSheetStyleBlockInput[] =>
  blocks.filter(notNullish).map((block) => {
    const type = inputTypes[block.__typename] ?? assertUnreachable(block.__typename as never);
    const { __typename, _id, ...settings } = structuredClone(block);
    if ('treadDepthUnit' in settings) {
      settings.treadDepthUnit ??= undefined as never;
      if (settings.staggerSettings) settings.staggerSettings.unit ??= undefined as never;
    }
    return { ...settings, type };
  });
