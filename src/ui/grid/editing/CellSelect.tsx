/*
 * Draws a choice as mere text until somebody uses it, then as a native select that hands the
 * chosen value to `onSave`. Both forms look up the same open edit by `place`, so a value that
 * waits or was refused marks either of them. The options are made only while the select is in use
 * or a refusal stands. Until then it holds the current value as its one real entry, labelled with
 * `shown`.
 */
import { type CSSProperties, type Ref, useState } from 'react';
import { useOpenValue } from '../../../api/edits/edits.ts';
import { cn } from '../../cn.ts';
import { waitingLook } from '../../live-field/fieldEdit.ts';
import { withStanding } from '../../live-field/standing.ts';
import { useMeantChoice } from '../../useMeantChoice.ts';
import { useTypedOption } from '../../useTypedOption.ts';
import type { CellPlace } from './CellInput.tsx';
import { cellField, choiceField, roomFor, unusedField, waitingCell } from './cell-look.ts';
import { FieldWhenUsed } from './FieldWhenUsed.tsx';

interface CellOption {
  value: string;
  label: string;
  isDisabled?: boolean;
}

interface CellSelectProps {
  /** Left out where the choice goes to several records. */
  place?: CellPlace;
  value: string | null | undefined;
  /** Made when the list opens: a grid has thousands of lists, some with hundreds of entries. */
  options: () => readonly CellOption[];
  /** How the value reads while the list is closed. */
  shown: string;
  onSave: (value: string | null) => void;
  label: string;
  /** The choice may be taken back. */
  nullable?: boolean;
  /** The records that it changes have different values. */
  mixed?: boolean;
  disabled?: boolean;
  className?: string;
  style?: CSSProperties;
}

/**
 * Hooks can't be skipped, so a choice without a place looks up an open value too, under this key.
 */
const nowhere: CellPlace = { kind: 'UpdateTyreMutation', id: '', name: '' };

/**
 * Joined once, as cells without a look of their own use it unchanged at each drawing.
 */
const unusedChoice = cn(unusedField, choiceField, 'cursor-default');

/** Beside the arrow. */
const roomForChoice = (shown: string) => roomFor(Math.max(shown.length, 3), 4);

/** A choice in a cell, which is saved at once. */
export function CellSelect(props: CellSelectProps) {
  const { place = nowhere, shown, label, disabled, className, style } = props;
  const open = useOpenValue(place.kind, place.id, place.name);
  // A waiting value only changes the look of the text, while a refused one turns it into the
  // select, where the refusal can be read.
  const isWaiting = waitingLook(open).state === 'inprogress';
  return (
    <FieldWhenUsed
      label={label}
      shown={shown}
      isChoice
      disabled={disabled}
      isOpen={!!open?.refusal}
      className={
        className || disabled || isWaiting
          ? cn(unusedChoice, disabled && 'opacity-70', className, isWaiting && waitingCell)
          : unusedChoice
      }
      style={{ ...roomForChoice(shown), ...style }}
    >
      {(takeFocus) => <UsedSelect ref={takeFocus} {...props} />}
    </FieldWhenUsed>
  );
}

function UsedSelect({
  ref,
  place = nowhere,
  value,
  options,
  shown,
  onSave,
  label,
  nullable,
  mixed,
  disabled,
  className,
  style,
}: CellSelectProps & { ref?: Ref<HTMLSelectElement> }) {
  const open = useOpenValue(place.kind, place.id, place.name);
  // While a refusal stands, the refused value counts as the current one, or its first entry if it
  // is a list.
  const refusal = open?.refusal && withStanding(open.refusal, shown);
  // Set on pointer down as well as on focus, so that the options are there when the list opens;
  // leaving the field drops them again.
  const [isUsed, setUsed] = useState(false);
  // What was refused stays in sight until its person has decided.
  const current = (refusal ? [open.value].flat()[0] : value) ?? '';
  const list: readonly CellOption[] = isUsed || refusal ? options() : [];
  // With "a" current, "b" saves "b", the dash saves null, and "a" again saves nothing. With mixed
  // records and no current value, the dash equals `current` and fails the first test, so the
  // second one sends the null that clears them all.
  const choice = useMeantChoice({ value: mixed ? 'mixed' : current, onBlur: () => setUsed(false) }, (next) => {
    if (next !== 'mixed' && next !== current) onSave(next || null);
    else if (mixed && !next) onSave(null);
  });
  const onKeyDown = useTypedOption(choice.onKeyDown);
  return (
    <select
      ref={ref}
      {...choice}
      onKeyDown={onKeyDown}
      aria-label={label}
      aria-invalid={!!refusal || undefined}
      title={refusal}
      disabled={disabled}
      className={cn(cellField(waitingLook(open)), choiceField, className)}
      style={{ ...roomForChoice(shown), ...style }}
      onPointerDown={() => setUsed(true)}
      onFocus={() => setUsed(true)}
    >
      {mixed && (
        <option value="mixed" disabled hidden>
          Mixed
        </option>
      )}
      <option value="" disabled={!nullable}>
        –
      </option>
      {current && !list.some((option) => option.value === current) && <option value={current}>{shown}</option>}
      {list.map((option) => (
        <option key={option.value} value={option.value} disabled={option.isDisabled}>
          {option.label}
        </option>
      ))}
    </select>
  );
}
