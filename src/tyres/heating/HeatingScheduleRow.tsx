import { memo, useLayoutEffect, useRef } from 'react';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { IconButton } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { keptCell } from '../../ui/grid/WideTable.tsx';
import { Plus, X } from '../../ui/icons.ts';
import { BaseFieldErrorBoundary } from '../../ui/live-field/BaseFieldErrorBoundary.tsx';
import { useVisibleOnce } from '../../ui/useVisibleOnce.ts';
import { type HeatedTyre, saveStage } from './heating-stages.ts';

const values = [
  ['temperature', 'Temperature'],
  ['duration', 'Duration'],
] as const;

/** px around what is to be seen, in which the fields are drawn already. */
const NEAR = 800;

/** The cells of a tyre: its name, and the stages in which it is heated. */
export const HeatingScheduleRow = memo(function HeatingScheduleRow({ tyre }: { tyre: HeatedTyre }) {
  const [isNear, ref] = useVisibleOnce(NEAR, NEAR);
  return (
    <>
      <td className={cn(keptCell, 'left-0 px-2 whitespace-nowrap')}>{tyre.name || '-'}</td>
      <td ref={ref} className="h-7 px-1 py-0.5">
        {isNear && <HeatingStages tyre={tyre} />}
      </td>
    </>
  );
});

/** Each value saves itself. */
function HeatingStages({ tyre }: { tyre: HeatedTyre }) {
  const save = useWrite({ useMutation: inSteps(saveStage), failed: 'Unable to save the heating stages' });
  const stages = (tyre.heatingSchedule ?? []).filter(notNullish);
  const isReadOnly = hasRequiredRoles(['READ_ONLY']);
  const area = useRef<HTMLDivElement>(null);
  const added = useRef<number>(undefined);
  useLayoutEffect(() => {
    if (added.current === undefined || stages.length <= added.current) return;
    const field = area.current?.querySelectorAll('input')[added.current * values.length];
    added.current = undefined;
    // One types at once how hot it is, unless one has gone on meanwhile.
    if (area.current?.contains(document.activeElement)) field?.select();
  }, [stages.length]);
  return (
    <div ref={area} className="flex min-h-6 items-center gap-3">
      {stages.map((stage, index) => (
        <div key={stage._id ?? index} className="flex items-center gap-1">
          {values.map(([field, label]) => (
            <BaseFieldErrorBoundary
              key={field}
              type="number"
              className="w-16"
              textAlign="right"
              disabled={isReadOnly}
              aria-label={`${label} of stage ${index + 1}, ${tyre.name}`}
              tooltip={label}
              currentServerValue={stage[field]}
              valueSourceId={stage._id}
              updateValueOnServer={(value, { onSuccess, onError }) =>
                save({ tyreID: tyre._id, stageID: stage._id, values: { [field]: value as number | null } }).then(
                  onSuccess,
                  onError,
                )
              }
            />
          ))}
          <IconButton
            icon={X}
            small
            disabled={isReadOnly}
            label={`Remove stage ${index + 1}, ${tyre.name}`}
            toolTip="Remove stage"
            onClick={() => save.start({ tyreID: tyre._id, stageID: stage._id })}
          />
        </div>
      ))}
      <IconButton
        icon={Plus}
        small
        disabled={isReadOnly}
        label={`Add stage, ${tyre.name}`}
        toolTip="Add stage"
        onClick={() => {
          added.current = stages.length;
          save.start({ tyreID: tyre._id, values: {} });
        }}
      />
    </div>
  );
}
