/*
 * Builds the repairs for assemblies: one names an assembly after its run, the other adds the run
 * distance to what it tracks. Each returns a `Repair` whose `send` first reads what it needs, then
 * writes. Where the needed data is absent it throws `Unrepairable` before any write, and
 * `useRepairs` shows that message beside the name.
 */
import { fetcher } from '../../api/fetcher.ts';
import { GetSetupSheetMetadataForAssembyReferenceFixDocument } from '../../api/generated/operations/GetSetupSheetMetadataForAssembyReferenceFix.ts';
import { GetTrackingSourcesOnChassisSpecForAssemblyPageDocument } from '../../api/generated/operations/GetTrackingSourcesOnChassisSpecForAssemblyPage.ts';
import { RecalculateRunSheetMileagesDocument } from '../../api/generated/operations/RecalculateRunSheetMileages.ts';
import { UpdateAssemblyDocument } from '../../api/generated/operations/UpdateAssembly.ts';
import type { ChassisAssembliesWithTrackingSourceQuery } from '../../api/generated/types.ts';
import { RUN_DISTANCE } from '../../domain/distance-item.ts';
import { notNullish } from '../../domain/guards.ts';
import { returnRunNameFromRunSheet } from '../../domain/names.ts';
import { type Repair, Unrepairable } from './useRepairs.tsx';

type Listed = NonNullable<
  NonNullable<NonNullable<ChassisAssembliesWithTrackingSourceQuery['assemblies']>['items']>[number]
>;
/**
 * Keeps only the members of the union that have an `_id`. `assembliesOf` makes the same choice at
 * run time, so the two must stay in step.
 */
export type Assembly = Extract<Listed, { _id: string }>;

export const assembliesOf = ({ assemblies }: ChassisAssembliesWithTrackingSourceQuery) =>
  (assemblies?.items ?? []).filter((assembly): assembly is Assembly => !!assembly && '_id' in assembly);

export const hasRunDistance = ({ trackingSourceRecords }: Assembly) =>
  !!trackingSourceRecords?.some((record) => record?.trackingSource?.name === RUN_DISTANCE);

/**
 * With `||` an empty reference or name falls through to the next one, so a report always has
 * something to show.
 */
const nameOf = ({ _id, name, reference }: Assembly) => reference || name || _id;

async function setupOf({ carSetupID }: Assembly) {
  // `fetcher` returns a function, and the second pair of brackets sends the request.
  const { carSetup } = await fetcher(GetSetupSheetMetadataForAssembyReferenceFixDocument, { id: carSetupID ?? '' })();
  return carSetup;
}

/** Calls the assembly like the run that it was built for. */
export const nameAfterRun = (assembly: Assembly): Repair => ({
  name: nameOf(assembly),
  async send() {
    const run = (await setupOf(assembly))?.runSheet;
    if (!run) throw new Unrepairable('Its setup belongs to no run');
    const record = { reference: returnRunNameFromRunSheet(run) };
    await fetcher(UpdateAssemblyDocument, { id: assembly._id, record })();
  },
});

/** Lets the runs count for the parts of the assembly, those until now included. */
export const addRunDistance = (assembly: Assembly): Repair => ({
  name: nameOf(assembly),
  async send() {
    // A new record is appended without a look for an old one, so the assembly must be one for
    // which `hasRunDistance` is false.
    const { _id: id, chassisSpecID, trackingSourceRecords } = assembly;
    const { specification } = await fetcher(GetTrackingSourcesOnChassisSpecForAssemblyPageDocument, {
      id: chassisSpecID ?? '',
    })();
    // A missing specification, or one of a kind without tracking sources, gives an empty list and
    // so ends in the `Unrepairable` below.
    const sources = (specification && 'trackingSources' in specification && specification.trackingSources) || [];
    const trackingSourceID = sources.find((source) => source?.name === RUN_DISTANCE)?._id;
    if (!trackingSourceID) throw new Unrepairable(`Its chassis specification has no tracking source "${RUN_DISTANCE}"`);
    // Read before the update, so that a failure here leaves the assembly as it was.
    const setup = await setupOf(assembly);
    // The list is sent as a whole, so the old records go along with their counts. The nested
    // `trackingSource` was only read for its name and is taken out: { trackingSourceID: 'other',
    // value: 5, trackingSource } becomes { trackingSourceID: 'other', value: 5 }.
    const kept = (trackingSourceRecords ?? [])
      .filter(notNullish)
      .filter((record) => record.trackingSourceID)
      .map(({ trackingSource, ...record }) => record);
    await fetcher(UpdateAssemblyDocument, { id, record: { trackingSourceRecords: [...kept, { trackingSourceID }] } })();
    // Comes after the update, so that the new source is stored when the mileages are calculated.
    // An assembly whose setup has no run needs no calculation.
    if (setup?.runSheetID) await fetcher(RecalculateRunSheetMileagesDocument, { runSheetIDs: [setup.runSheetID] })();
  },
});
