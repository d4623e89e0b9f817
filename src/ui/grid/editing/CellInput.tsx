import { type KeyboardEvent, type Ref, useRef, useState } from 'react';
import { forgetDraft, keepDraft, useOpenValue } from '../../../api/edits/edits.ts';
import type { Kind } from '../../../api/edits/kinds.ts';
import { pathOf } from '../../../api/edits/record-path.ts';
import { showErrorNotification } from '../../../frame/base/notifications.tsx';
import { cn } from '../../cn.ts';
import { waitingLook } from '../../live-field/fieldEdit.ts';
import { withStanding } from '../../live-field/standing.ts';
import { useLeaving } from '../../live-field/useLeaving.ts';
import { useSelectOnFocus } from '../../useSelectOnFocus.ts';
import { cellField, roomFor, unusedField, waitingCell } from './cell-look.ts';
import { type CellText, plainCell } from './cell-text.ts';
import { FieldWhenUsed } from './FieldWhenUsed.tsx';

/** Where a value that saves itself stands: in which record, and under which name there. */
export interface CellPlace {
  kind: Kind;
  id: string;
  name: string;
}

interface CellInputProps {
  ref?: Ref<HTMLInputElement>;
  place: CellPlace;
  /** as it is stored */
  value: string | number | null | undefined;
  text?: CellText;
  /** `over` is what was stored when the typing began. */
  onSave: (value: string | number | null, over: CellInputProps['value']) => void;
  label: string;
  /** It leaves room for this many. */
  minChars?: number;
}

/**
 * A value in a cell that is saved when its field is left. What was refused stays in the field, marked, also when the row
 * was out of sight meanwhile, and is sent again when the field is left once more.
 */
export function CellInput({
  ref,
  place,
  value,
  text: { write, show, read, mistake = '', isNumber, isDate } = plainCell,
  onSave,
  label,
  minChars = 3,
}: CellInputProps) {
  const open = useOpenValue(place.kind, place.id, place.name);
  const stored = open ? open.value : value;
  const shown = write(stored);
  const [typed, setTyped] = useState<string>();
  const [isMistaken, setMistaken] = useState(false);
  const waiting = typed === undefined ? open : undefined;
  const refusal = isMistaken
    ? mistake
    : waiting?.refusal && withStanding(waiting.refusal, show?.(value) ?? write(value));

  const valueIn = (text: string) => (text.trim() ? read(text.trim(), stored) : null);

  function commit() {
    const { typed, isIncomplete, over } = latest.current;
    if (typed === undefined && !open?.refusal) return;
    const text = (typed ?? shown).trim();
    const next = isIncomplete ? undefined : valueIn(text);
    if (next === undefined) return setMistaken(true);
    type(undefined);
    if (text !== shown || open?.refusal) onSave(next, typed === undefined ? value : over);
  }

  function type(text: string | undefined, isIncomplete = false) {
    const over = latest.current.typed === undefined ? value : latest.current.over;
    Object.assign(latest.current, { typed: text, isIncomplete, over });
    setTyped(text);
    setMistaken(false);
  }

  // What events find that come between two drawings.
  const latest = useRef<{ typed?: string; isIncomplete?: boolean; over?: typeof value }>({});
  const draft = {
    keep() {
      const { typed = '', over } = latest.current;
      const next = valueIn(typed);
      if (next) keepDraft(place.kind, place.id, pathOf(place.name), next, { label }, [over]);
      else this.forget();
    },
    forget: () => forgetDraft(place.kind, place.id, pathOf(place.name)),
  };
  const leaving = useLeaving({
    place: `${place.id} ${place.name}`,
    isEditing: typed !== undefined,
    commit,
    release() {
      if (latest.current.typed === undefined) return;
      commit();
      type(undefined);
    },
    // Half a number is none.
    draft: isNumber || isDate ? undefined : draft,
  });

  /** The focus doesn't leave a text that can't be such a value. */
  function stay(event: KeyboardEvent<HTMLInputElement>) {
    if ((event.key !== 'Enter' && event.key !== 'Tab') || event.nativeEvent.isComposing) return;
    const { typed, isIncomplete } = latest.current;
    if (typed === undefined || (!isIncomplete && valueIn(typed) !== undefined)) return;
    setMistaken(true);
    event.preventDefault();
    // Whoever scans looks at the tyre, not at the screen.
    showErrorNotification(`${label}: ${mistake}`);
  }

  const text = typed ?? shown;
  // A text, too: what is scanned next doesn't land within the last one.
  const selecting = useSelectOnFocus(!isDate, { value: text, onFocus: leaving.focus });
  return (
    <input
      ref={ref}
      type={isDate ? 'datetime-local' : 'text'}
      inputMode={isNumber ? 'decimal' : undefined}
      // Of itself a field is as wide as 20 letters.
      size={1}
      autoComplete="off"
      spellCheck={false}
      aria-label={label}
      aria-invalid={!!refusal || undefined}
      title={refusal}
      className={cellField(isMistaken ? { state: 'error' } : waitingLook(waiting))}
      style={isDate ? roomFor(20) : roomFor(Math.max(text.length, minChars))}
      value={text}
      placeholder={shown ? undefined : show?.(stored)}
      onChange={({ target }) => {
        type(target.value, target.validity.badInput);
        leaving.afterTyping();
      }}
      onKeyDown={stay}
      onFocus={leaving.focus}
      onBlur={leaving.leave}
      {...selecting}
    />
  );
}

/** The same for the cells of a grid: a text until somebody uses it. */
export function CellField(props: Omit<CellInputProps, 'ref'>) {
  const { place, value, text = plainCell, label, minChars = 3 } = props;
  const open = useOpenValue(place.kind, place.id, place.name);
  const stored = open ? open.value : value;
  const shown = text.show?.(stored) ?? text.write(stored);
  return (
    <FieldWhenUsed
      label={label}
      shown={shown}
      isOpen={!!open?.refusal}
      className={cn(unusedField, waitingLook(open).state === 'inprogress' && waitingCell)}
      style={roomFor(text.isDate ? 20 : Math.max(shown.length, minChars))}
    >
      {(takeFocus) => <CellInput ref={takeFocus} {...props} />}
    </FieldWhenUsed>
  );
}
