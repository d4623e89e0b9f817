import type { Context } from '../context.ts';
import type { Stored } from '../store.ts';
import { find, update } from '../write.ts';
import { sourcesOf } from './additions.ts';
import { copyAssembly } from './assemblies.ts';
import { copySetup, leaveTo } from './car-setups.ts';
import { assemblyOfRun, sourceRecord } from './runs-of-assembly.ts';

/**
 * The laps that a run has given up were driven with the same car, parts included that were scrapped since. `share` is what
 * the run keeps of a distance that was typed for it.
 */
export function splitCar(context: Context, before: Stored, secondID: string, share: number) {
  const { store } = context;
  // Now the runs know how far their laps go.
  store.settle();
  const [first, second] = [before._id, secondID].map((id) => find(context, 'RunSheet', id));
  if (before.mileage && first.mileage === before.mileage && !second.mileage) {
    update(context, 'RunSheet', first._id, { mileage: before.mileage * share });
    update(context, 'RunSheet', second._id, { mileage: before.mileage * (1 - share) });
  }
  const assembly = assemblyOfRun(store, first);
  if (store.get('CarSetup', first.setupID)) copySetup(context, first.setupID, { runSheetID: second._id });
  else if (assembly) {
    const copy = copyAssembly(context, assembly._id, { carSetupID: assembly.carSetupID }, true);
    leaveTo(context, second, copy._id);
  }
  if (assembly) splitTyped(context, assembly, find(context, 'RunSheet', second._id), share);
}

function splitTyped(context: Context, assembly: Stored, second: Stored, share: number) {
  const { store } = context;
  const copy = assemblyOfRun(store, second);
  const source = sourcesOf(store, assembly).find(({ name }) => name === 'RunDistance');
  const typed = source ? sourceRecord(store, source, assembly, undefined).sources.filter(({ value }) => value) : [];
  if (!copy || !typed.length) return;
  const part = (of: number) =>
    Object.fromEntries(typed.map(({ trackingSourceAliasID: id, value }) => [id, (value ?? 0) * of]));
  update(context, 'AnyAssembly', assembly._id, { manualTracking: { ...assembly.manualTracking, ...part(share) } });
  update(context, 'AnyAssembly', copy._id, { manualTracking: part(1 - share) });
}
