import { fetcher } from '../../api/fetcher.ts';
import { GetTyreInfoDocument } from '../../api/generated/operations/GetTyreInfo.ts';
import { type Corner, corners } from '../../domain/corners.ts';
import { type TyreSetEditValues, tyreToSetEditValues } from '../fields/tyre-form-values.ts';
import { readTyreStatus } from '../fields/tyre-status.ts';
import type { SetValues } from './useTyresOfSet.ts';

/** A tyre as it is stored now, for the form that changes it. Its status is a question of its own, which few need. */
export async function readTyreValues(id: string, known: TyreSetEditValues, changes: Partial<TyreSetEditValues>) {
  const { tyre } = await fetcher(GetTyreInfoDocument, { id })();
  return tyre && tyreToSetEditValues(tyre, 'status' in changes ? await readTyreStatus(id) : known.status);
}

/** The same for those tyres of a set that were changed. */
export async function readSetValues(known: SetValues, changes: SetValues, idOf: (corner: Corner) => string) {
  const changed = corners.map(async (corner) => {
    const [before, after] = [known[corner], changes[corner]];
    if (!before || !after) return [];
    const isStatusChanged = before.status !== after.status;
    const tyre = await readTyreValues(idOf(corner), before, isStatusChanged ? { status: after.status } : {});
    return tyre ? [[corner, tyre]] : [];
  });
  return { ...known, ...Object.fromEntries((await Promise.all(changed)).flat()) };
}
