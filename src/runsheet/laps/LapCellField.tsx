import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { Typing } from '../../api/edits/edit-queue.ts';
import { useOpenValue } from '../../api/edits/edits.ts';
import { fieldText } from '../../domain/field-text.ts';
import type { ServerValue } from '../../domain/values.ts';
import { useDescription } from '../../records/useDescription.ts';
import { cn } from '../../ui/cn.ts';
import { fieldColours, fieldControl, fieldFrame } from '../../ui/fieldLook.tsx';
import { enterField } from '../../ui/grid/editing/enterField.ts';
import { BaseFieldErrorBoundary } from '../../ui/live-field/BaseFieldErrorBoundary.tsx';
import type { RawBaseFieldProps } from '../../ui/live-field/RawBaseField.tsx';

export type LapCellFieldProps = Omit<
  RawBaseFieldProps,
  'updateValueOnServer' | 'valueSourceId' | 'children' | 'label' | 'waiting'
> & {
  'aria-label': string;
  runSheetID?: string | null;
  /** Where the edit queue has the value, once its lap is there. */
  path?: string;
  fromStored?: (stored: ServerValue) => ServerValue;
  /** The lap itself waits for the connection. */
  isWaiting?: boolean;
  save: (value: Exclude<ServerValue, undefined>, typing: Typing) => Promise<unknown>;
  /** Nobody else keeps what the server has refused of a new lap, so the field sends it again when it is next left. */
  isNewLap?: boolean;
  /** What shows in place of the value while nobody is there. */
  shown?: ReactNode;
  /** For a value that stands in for a missing one. */
  standInClass?: string;
  /** Of a select. */
  options?: () => ReactNode;
};

export const lapValuePath = (lapID: string, name: string) => `laps.$items._id=${lapID}.${name}`;

/**
 * A value of a lap that saves itself. It is text until the pointer or the focus reaches it, since browsers take several
 * times longer to paint a page of controls, at every keystroke.
 */
export function LapCellField({
  runSheetID,
  path,
  fromStored,
  isWaiting,
  save,
  isNewLap,
  shown,
  options,
  standInClass,
  ...field
}: LapCellFieldProps) {
  const frame = useRef<HTMLSpanElement>(null);
  const [reachedBy, setReachedBy] = useState<'pointer' | 'focus' | null>(null);
  // What was typed, its saving and its refusal live in the control.
  const [isTyped, setIsTyped] = useState(false);
  const open = useOpenValue('UpdateRunsheetMutation', runSheetID ?? '', path ?? '');
  useDescription(open, field);
  const isControl = !!reachedBy || isTyped || !!open?.refusal;
  const state = isWaiting || (open && !open.isSaved) ? 'inprogress' : 'idle';

  useLayoutEffect(() => {
    if (reachedBy !== 'focus') return;
    // The text that had the focus has gone, so the control takes it.
    const control = frame.current?.querySelector<HTMLInputElement | HTMLSelectElement>('input, select');
    if (document.activeElement === control) return;
    enterField(control);
  }, [reachedBy]);

  if (field.disabled)
    return <Text {...field} shown={shown} standInClass={standInClass} className={cn('px-1.5', field.className)} />;
  const textbox = {
    role: options ? 'combobox' : 'textbox',
    'aria-label': field['aria-label'],
    'aria-expanded': options && false,
    tabIndex: 0,
  };
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only looks out for who comes to the control in it
    <span
      ref={frame}
      className="block min-w-0"
      // Before the click, since a click on a text that gives way to a control would reach neither; and at once, since a
      // busy page may get to it only in the middle of the click.
      onPointerEnter={({ buttons }) => buttons || flushSync(() => setReachedBy((now) => now ?? 'pointer'))}
      onPointerLeave={() => setReachedBy((now) => (now === 'pointer' ? null : now))}
      onFocus={() => setReachedBy('focus')}
      onBlur={({ currentTarget, target }) => {
        // Who only goes to another window finds the cursor where it was.
        if (target === document.activeElement) return;
        // Taken away at once, the control would end the way of the focus to the next one.
        setTimeout(() => {
          if (!currentTarget.contains(document.activeElement))
            setReachedBy(currentTarget.matches(':hover') ? 'pointer' : null);
        });
      }}
    >
      {isControl ? (
        <BaseFieldErrorBoundary
          quiet
          {...field}
          valueSourceId={runSheetID}
          waiting={
            open
              ? { ...open, value: fromStored ? fromStored(open.value) : open.value }
              : isWaiting
                ? { value: '' }
                : undefined
          }
          updateValueOnServer={(value, { onSuccess, onError, typing: { format, ...words } }) => {
            const saving = save(value, { ...words, ...(!fromStored && { format }) });
            // What the server refuses of a lap that is there, the queue keeps, and `open` tells of it.
            saving.then(onSuccess, isNewLap ? onError : onSuccess);
            return isNewLap ? saving : undefined;
          }}
          savesChoice
          onChange={() => setIsTyped(true)}
        >
          {options?.()}
        </BaseFieldErrorBoundary>
      ) : (
        // A contained box is painted apart from the others, which only pays while somebody types in it.
        <span className={cn(fieldFrame({ quiet: field.quiet ?? true, state }), 'contain-none', field.className)}>
          <span {...textbox} className={cn(fieldControl, 'flex items-center')}>
            <Text {...field} shown={shown} standInClass={standInClass} className="w-full" />
          </span>
        </span>
      )}
    </span>
  );
}

type TextProps = Omit<
  LapCellFieldProps,
  'save' | 'isNewLap' | 'runSheetID' | 'options' | 'aria-label' | 'path' | 'fromStored' | 'isWaiting'
>;

function Text({ shown, standInClass, currentServerValue, placeholder, className, ...rest }: TextProps) {
  const { textAlign, textColour, backgroundColour, ...format } = rest;
  const text = fieldText(currentServerValue, format);
  const standIn = text ? '' : fieldText(placeholder, format);
  return (
    <span
      className={cn(
        'block',
        (!textAlign || textAlign === 'left') && 'truncate print:leading-tight print:whitespace-normal',
        standIn && ['italic', standInClass],
        className,
      )}
      style={{ textAlign, ...fieldColours({ backgroundColour, textColour }) }}
    >
      {shown ?? (text || standIn)}
    </span>
  );
}
