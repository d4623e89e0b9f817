import { useOpenValue } from '../../api/edits/edits.ts';
import { driverName } from '../../domain/names.ts';

/** Who drives a run. Of one who was chosen a moment ago, only the field of that choice knows the name. */
export function useDriverName(runSheetID: string | null | undefined, driver: Parameters<typeof driverName>[0]): string {
  const chosen = useOpenValue('UpdateRunsheetMutation', runSheetID ?? '', 'driverID');
  const stored = driverName(driver);
  if (!chosen || chosen.refusal) return stored;
  return chosen.value ? (chosen.text ?? stored) : '';
}
