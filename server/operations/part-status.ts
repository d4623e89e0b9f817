import type { Context } from '../context.ts';
import type { Fields } from '../store.ts';

/** Whether a part may be used is said by its status. Only where that is gone, by what was written once. */
export const isActive = ({ partStatus }: Fields, { store }: Pick<Context, 'store'>): boolean =>
  store.get('AnyUserEnum', partStatus?.userEnumPartStatusID)?.active ?? partStatus?.active ?? true;
