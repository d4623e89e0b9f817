import { fetcher } from '../../api/fetcher.ts';
import { GetChassisSpecForOverviewDocument } from '../../api/generated/operations/GetChassisSpecForOverview.ts';
import type { AllKPIRunSheetData } from '../../api/generated/types.ts';
import { queryClient } from '../../api/queryClient.ts';
import type { ChassisSpec, OverviewSetup } from './overview-data.ts';

/** What a setup names of the specification of its chassis: which, and in which version. */
type Stamp = { _id?: string | null; updatedAt?: string | null };

const NAME = 'GetChassisSpecForOverview';
const keyOf = ({ _id, updatedAt }: Stamp) => [NAME, { id: _id, updatedAt }];
// A version never changes. The pages keep theirs beside their runs.
queryClient.setQueryDefaults([NAME], { staleTime: 'static', meta: { isNotStored: true } });

/** So that all setups of a chassis share one object, also those that come from this machine. */
export const rememberChassisSpec = (spec: ChassisSpec) => queryClient.setQueryData(keyOf(spec), spec);

export const isWholeSpec = (spec: OverviewSetup['chassisSpec'] | undefined): spec is ChassisSpec =>
  !!spec && 'customSpecs' in spec;

async function loadOne(stamp: Stamp & { _id: string }): Promise<ChassisSpec | null> {
  return queryClient.fetchQuery({
    queryKey: keyOf(stamp),
    async queryFn() {
      const { specification } = await fetcher(GetChassisSpecForOverviewDocument, { id: stamp._id })();
      return specification && '_id' in specification ? specification : null;
    },
  });
}

/** By id. Of several versions of one the last counts. */
export async function loadChassisSpecsByStamp(stamps: readonly (Stamp | null | undefined)[]) {
  const newest = new Map<string, Stamp & { _id: string }>();
  for (const stamp of stamps) if (stamp?._id) newest.set(stamp._id, { ...stamp, _id: stamp._id });
  const specs = await Promise.all([...newest.values()].map(loadOne));
  return new Map(specs.filter((spec) => !!spec).map((spec) => [spec._id, spec]));
}

const instant = (text: string) => Date.parse(text);

/** Does a setup have another specification now, or another version of it? */
export function chassisSpecStampMoved(held: Stamp | null | undefined, stamp: Stamp | null | undefined): boolean {
  if (!stamp?._id) return false;
  if (!held?._id || held._id !== stamp._id || !held.updatedAt) return true;
  return !!stamp.updatedAt && instant(stamp.updatedAt) !== instant(held.updatedAt);
}

/** The server's answers only name the specification. Until that one is here, the last one stays. */
export function withHeldSpec(
  setup: AllKPIRunSheetData['setup'],
  held: OverviewSetup['chassisSpec'] | undefined,
): OverviewSetup | null {
  const stamp = setup?.chassisSpec;
  if (!stamp) return setup;
  return { ...setup, chassisSpec: queryClient.getQueryData<ChassisSpec>(keyOf(stamp)) ?? held ?? null };
}
