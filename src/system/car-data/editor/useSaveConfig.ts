/*
 * Gives the editor a save function that merges the edits with a freshly read record and stores
 * just the top-level fields that differ from it. Both sides pass through toFormValues and toRecord
 * before they are compared, so a gap in a list or an emptied input is no change by itself.
 */
import { isEqual, pickBy } from 'es-toolkit';
import { fetcher } from '../../../api/fetcher.ts';
import { GetCarDataServiceConfigDocument } from '../../../api/generated/operations/GetCarDataServiceConfig.ts';
import { useUpdateCarDataServiceConfigMutation } from '../../../api/generated/operations/UpdateCarDataServiceConfig.ts';
import { useWrite } from '../../../api/useWrite.ts';
import { useMerge } from '../../../records/useMerge.tsx';
import { showCarDataConfigs } from '../list/car-data-queries.ts';
import { type ConfigValues, idFields, toFormValues, toRecord } from './config-record.ts';

/**
 * Saves what was edited on all tabs, on top of what others have saved meanwhile. It compares more strictly than other
 * forms, to which an exporter without settings would be none.
 */
export function useSaveConfig(id: string) {
  const store = useWrite({
    useMutation: useUpdateCarDataServiceConfigMutation,
    done: 'Car Data Service Config updated',
    failed: 'Unable to update Car Data Service Config',
    refresh: showCarDataConfigs,
  });
  const { merge, question } = useMerge<ConfigValues>({
    idFields,
    read: async () => {
      const { carDataServiceConfig } = await fetcher(GetCarDataServiceConfigDocument, { id })();
      return carDataServiceConfig && toFormValues(carDataServiceConfig);
    },
  });

  async function save(opened: ConfigValues, edited: ConfigValues) {
    const merged = await merge(opened, edited);
    if (!merged) return false;
    const before: Record<string, unknown> = toRecord(merged.stored);
    // A field goes out whole: one changed queue sends all of PostProcessingConfig, while an equal
    // Kpi is left out. A KPI added without a statistic is dropped by toRecord and causes no write.
    const record = pickBy(toRecord(merged.record), (value, name) => !isEqual(value, before[name]));
    if (Object.keys(record).length) await store({ id, record });
    // True as well when nothing differed and nothing was written. False means that the merge gave
    // no result.
    return true;
  }
  return { save, question };
}
