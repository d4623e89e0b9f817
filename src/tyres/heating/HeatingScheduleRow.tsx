/*
 * Draws the name and stage cells of one heated tyre and sends each change to the edit queue
 * through the functions of heating-stages.ts. The stage fields are built only once the row has
 * come near the visible part. The stages are read from the `tyre` prop on each render and no copy
 * is held here, so a change shows when that prop changes. What is kept between renders is the
 * place of a stage just asked for, so that its first field can be selected once the list has
 * grown.
 */
import { memo, useLayoutEffect, useRef } from 'react';
import { useOpenValue } from '../../api/edits/edits.ts';
import { notNullish } from '../../domain/guards.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { IconButton } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { keptCell } from '../../ui/grid/WideTable.tsx';
import { Plus, X } from '../../ui/icons.ts';
import { BaseFieldErrorBoundary } from '../../ui/live-field/BaseFieldErrorBoundary.tsx';
import { useVisibleOnce } from '../../ui/useVisibleOnce.ts';
import { addStage, type HeatedTyre, removeStage, saveStage, stageValuePath } from './heating-stages.ts';

/**
 * The first word of each entry is both the stage's field that is read and the last part of the
 * path that is saved. The order counts too: the first entry is the input that is selected in a new
 * stage.
 */
const values = [
  ['temperature', 'Temperature', '°C'],
  ['duration', 'Duration', 'min'],
] as const;

/** px around what is to be seen, in which the fields are drawn already. */
const NEAR = 800;

/** The cells of a tyre: its name, and the stages in which it is heated. */
export const HeatingScheduleRow = memo(function HeatingScheduleRow({ tyre }: { tyre: HeatedTyre }) {
  // The cell stands empty until then, but already has the height of a row, so that rows far away
  // take up their room.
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

interface StageFieldProps {
  tyre: HeatedTyre;
  stageID: string;
  name: 'temperature' | 'duration';
  value: number | null;
  /** Of the field's value. */
  label: string;
  unit: string;
  /** In the stages of the tyre. */
  number: number;
}

function StageField({ tyre, stageID, name, value, label, unit, number }: StageFieldProps) {
  // For stage `a1` and `temperature` the joined path is
  // `heatingSchedule.$list._id=a1.temperature`. Looking up the open value and saving it must use
  // the same path and the same kind, or the field would not find its own waiting change.
  const path = stageValuePath(stageID, name);
  const open = useOpenValue('UpdateTyreMutation', tyre._id, path.join('.'));
  return (
    <BaseFieldErrorBoundary
      type="number"
      suffix={unit}
      className="w-19"
      textAlign="right"
      disabled={hasRequiredRoles(['READ_ONLY'])}
      aria-label={`${label} of stage ${number}, ${tyre.name}`}
      tooltip={label}
      currentServerValue={value}
      waiting={open}
      valueSourceId={stageID}
      updateValueOnServer={(value, { onSuccess, typing }) => {
        // The queue keeps what is refused, and `open` tells of it.
        const words = { ...typing, label: `${label} of heating stage ${number}` };
        // `onSuccess` stands for both outcomes, so a refusal also ends the field's saving and
        // leaves no unhandled rejection.
        saveStage(tyre, path, value, words).then(onSuccess, onSuccess);
      }}
    />
  );
}

/** Each value saves itself, and waits where there is no connection. */
function HeatingStages({ tyre }: { tyre: HeatedTyre }) {
  // Empty entries go first, so the stage numbers in labels count what is seen and have no gaps.
  const stages = (tyre.heatingSchedule ?? []).filter(notNullish);
  const isReadOnly = hasRequiredRoles(['READ_ONLY']);
  const area = useRef<HTMLDivElement>(null);
  // The index that the awaited stage will get, or undefined while none is awaited. Setting a ref
  // causes no render of its own.
  const added = useRef<number>(undefined);
  // Runs when the number of stages changes, after the new inputs are in the document and before
  // they are painted.
  useLayoutEffect(() => {
    if (added.current === undefined || stages.length <= added.current) return;
    // With two stages before the click, 2 * 2 = 4 is the fifth input, the temperature of stage 3.
    // The sum holds only while each field renders exactly one input and nothing else in the area
    // has any.
    const field = area.current?.querySelectorAll('input')[added.current * values.length];
    // Cleared even if nothing gets selected, so that a stage which arrives later from elsewhere
    // doesn't take the focus.
    added.current = undefined;
    // One types at once how hot it is, unless one has gone on meanwhile.
    if (area.current?.contains(document.activeElement)) field?.select();
  }, [stages.length]);
  return (
    <div ref={area} className="flex min-h-6 items-center gap-3">
      {stages.map(({ _id, ...stage }, index) => (
        <div key={_id ?? index} className="flex items-center gap-1">
          {values.map(([name, label, unit]) => (
            <StageField
              key={name}
              tyre={tyre}
              name={name}
              label={label}
              unit={unit}
              stageID={_id ?? ''}
              number={index + 1}
              value={stage[name]}
            />
          ))}
          <IconButton
            icon={X}
            small
            disabled={isReadOnly}
            label={`Remove stage ${index + 1}, ${tyre.name}`}
            isBesideField
            toolTip="Remove stage"
            onClick={() => removeStage(tyre, _id ?? '', index + 1)}
          />
        </div>
      ))}
      <IconButton
        icon={Plus}
        small
        disabled={isReadOnly}
        label={`Add stage, ${tyre.name}`}
        isBesideField
        toolTip="Add stage"
        addsOne
        onClick={() => {
          // Noted before the stage is added, since afterwards the length could already include it.
          added.current = stages.length;
          addStage(tyre);
        }}
      />
    </div>
  );
}
