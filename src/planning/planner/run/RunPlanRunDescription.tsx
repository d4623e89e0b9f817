import { memo } from 'react';
import { plannedRunPath } from '../../../api/edits/run-plans.ts';
import { CustomTooltipWrapper } from '../../../ui/CustomTooltipWrapper.tsx';
import { Info } from '../../../ui/icons.ts';
import { RunPlanField } from '../RunPlanField.tsx';
import { usePlannedRun } from '../RunPlannerContext.tsx';
import { useSaveRun } from './useSaveRun.ts';

/** What the run is for, and what is changed on the car before it. */
export const RunPlanRunDescription = memo(({ runID, isOpen }: { runID: string; isOpen: boolean }) => {
  const description = usePlannedRun(runID, ({ description }) => description);
  const number = usePlannedRun(runID, ({ NRun }) => NRun);
  const changes = usePlannedRun(runID, ({ setupChanges }) => setupChanges);
  const nameless = `New Run ${number}`;
  const save = useSaveRun(runID);
  if (!isOpen)
    return (
      <div className="min-w-0">
        <p className="line-clamp-2 whitespace-pre-line">{description || nameless}</p>
        <p className="flex items-center gap-1 text-xs text-muted">
          Changes: {changes ? 'Yes' : 'No'}
          {changes && (
            <CustomTooltipWrapper content={changes}>
              <Info size={12} role="img" aria-label={changes} />
            </CustomTooltipWrapper>
          )}
        </p>
      </div>
    );
  return (
    <div className="flex min-w-0 flex-col gap-1">
      {/* biome-ignore lint/a11y/noStaticElementInteractions: hears the focus leave the field inside */}
      <div
        // A run that is left without a text keeps the name that it shows, also when its number changes.
        onBlur={({ target }) => {
          if (!description && (target as unknown as HTMLTextAreaElement).value === nameless)
            save({ description: nameless });
        }}
      >
        <RunPlanField
          name="description"
          path={plannedRunPath(runID, 'description')}
          aria-label="Description"
          type="textarea"
          rows={5}
          fallbackValue={nameless}
          converter={{ fromServer: (stored) => stored || nameless }}
        />
      </div>
      <RunPlanField
        name="setupChanges"
        path={plannedRunPath(runID, 'setupChanges')}
        label="Changes for this run"
        type="textarea"
        rows={2}
      />
    </div>
  );
});
