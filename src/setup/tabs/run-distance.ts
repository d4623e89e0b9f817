import { aliasValues, inForce } from '../../domain/alias-values.ts';
import type { FlexSetup } from '../runtime/SetupContext.tsx';

type Inner<List> = NonNullable<NonNullable<List> extends readonly (infer One)[] ? One : never>;
export type TrackingSource = Inner<NonNullable<FlexSetup['chassisSpec']>['trackingSources']>;

/** How the chassis specification tells the distance of a run. */
export const runDistanceOf = (setup: FlexSetup | null | undefined): TrackingSource | undefined =>
  setup?.chassisSpec?.trackingSources?.find((source) => source?.name === 'RunDistance') ?? undefined;

interface DistanceLine {
  id: string;
  name: string;
  /** m */
  value?: number | null;
  /** The first that has a value counts. */
  isInForce: boolean;
}

type Assembly = FlexSetup['chassisAssembly'];

/** What each source says about the run's distance, the most trusted first. */
export function distanceLines(source: TrackingSource | undefined, assembly: Assembly): DistanceLine[] {
  const records = assembly && 'trackingSourceRecords' in assembly ? assembly.trackingSourceRecords : null;
  const record = records?.find((one) => one?.trackingSourceID === source?._id);
  const values = aliasValues(source, record?.sources);
  const counted = inForce(values);
  return values.map((line) => ({
    id: line.alias._id ?? '',
    name: line.alias.aliasString ?? '',
    value: line.value,
    isInForce: line === counted,
  }));
}
