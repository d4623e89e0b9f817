/*
 * Shows one record of a list and lets the user pick another, on top of Base UI's `Select`. The
 * parent holds the chosen `_id`. When that is none of the options, an effect reports a default
 * through `onChange`, and the first option stands in until the parent has taken it. While loading,
 * or with nothing to show, a short text takes the place of the list box.
 */
import { Select } from '@base-ui/react/select';
import { useEffect, useEffectEvent, useId, useLayoutEffect, useRef } from 'react';
import { cn } from './cn.ts';
import { keepOpen } from './doubleClick.ts';
import { popup, popupItem } from './FloatingPopup.tsx';
import { fieldFrame } from './fieldLook.tsx';
import { Icon } from './Icon.tsx';
import { Check, ChevronDown, type LucideIcon, RefreshCw, X } from './icons.ts';
import { LiveDot } from './LiveDot.tsx';

export type SelectBoxOption = {
  /**
   * Must be unique: it is the key, the value given to the library and what choices are compared
   * by.
   */
  _id: string;
  icon?: LucideIcon;
  isLive?: boolean | null;
  /**
   * Here it goes only into the test id, with `startNumber` in its place when empty. The text on
   * screen is the member that `nameVariable` names.
   */
  name?: string | null;
  startNumber?: string | number | null;
};

type SelectBoxProps<Option extends SelectBoxOption> = {
  /**
   * Null counts as an empty list.
   */
  options?: readonly Option[] | null;
  /** The `_id` of the chosen option. */
  value?: string | null;
  /**
   * Called for the default as well as for a pick, so it may come without any action of the user.
   */
  onChange: (id: string) => void;
  /** The member that is shown. */
  nameVariable: keyof Option & string;
  label?: string;
  /** Its name where no label shows. */
  'aria-label'?: string;
  /** The `_id` to choose when the value is none of the options; without an answer it is the first. */
  findDefaultOption?: (options: readonly Option[]) => string | null | undefined;
  isLoading?: boolean;
  /**
   * Shows only if there is no option and nothing is loading; options that are there stay usable.
   */
  isError?: boolean;
  noOptionsText?: string;
  /** The open list is at most 350 px wide. */
  restrictWidth?: boolean;
  testId?: string;
  /**
   * Stops the user, not the choice of a default.
   */
  disabled?: boolean;
  className?: string;
};

const stateText = 'inline-flex h-7 items-center gap-1.5 whitespace-nowrap';

/** A list box over records, which always has one of them chosen. */
export function SelectBox<Option extends SelectBoxOption>({
  options: given,
  value,
  onChange,
  nameVariable,
  label,
  'aria-label': name,
  findDefaultOption,
  isLoading = false,
  isError = false,
  noOptionsText = 'No options',
  restrictWidth,
  testId,
  disabled,
  className,
}: SelectBoxProps<Option>) {
  // This array is new on each render when `given` is missing, which is why the effect below
  // depends on `given`.
  const options = given ?? [];
  const id = useId();
  const isChosen = options.some(({ _id }) => _id === value);
  // The first option can be read without a check because `mustChoose` asks for at least one. With
  // a and b as options and x as value this reports a, or b if `findDefaultOption` returns b.
  const choose = useEffectEvent(() => onChange(findDefaultOption?.(options) ?? options[0]._id));
  // Waits for the loading to end; before that a valid value could be missing from the options and
  // would be overwritten.
  const mustChoose = !isLoading && !isChosen && options.length > 0;
  // Asks again whenever the options or the value change and the value still isn't among them. Once
  // the parent takes the default, `mustChoose` turns false and it rests.
  useEffect(() => {
    if (mustChoose) choose();
  }, [mustChoose, given, value]);
  // Undefined only for an empty list, which returns early below.
  const shown = options.find(({ _id }) => _id === value) ?? options.at(0);
  const shownBefore = useRef<string>(undefined);
  // Has no dependencies, so it notes the shown `_id` after every render. Layout effects of
  // children run before this one, so a report from one of them still finds the entry of the render
  // before.
  useLayoutEffect(() => {
    shownBefore.current = shown?._id;
  });

  if (isLoading) {
    return (
      <span role="status" className={cn(stateText, 'text-muted')}>
        <Icon icon={RefreshCw} spin />
        Loading ...
      </span>
    );
  }
  if (!shown) {
    return isError ? (
      <span role="alert" className={cn(stateText, 'text-error')}>
        <Icon icon={X} />
        Loading Error
      </span>
    ) : (
      <span className={cn(stateText, 'text-error')}>{noOptionsText}</span>
    );
  }

  // A missing member gives an empty text, and a number such as 7 gives '7'.
  const nameOf = (option: Option) => String(option[nameVariable] ?? '');
  // If a was shown and the options become b and c, a is no longer among them and the report is
  // dropped. Null is dropped too, as one record always stays chosen.
  function pick(id: string | null) {
    // While the shown entry leaves the list, the library reports the one that it began with. Nobody has chosen that.
    if (id && options.some(({ _id }) => _id === shownBefore.current)) onChange(id);
  }
  return (
    <div className="inline-flex min-w-0 items-center gap-2" data-testid={testId}>
      {label && (
        <label htmlFor={id} className="shrink-0 text-xs text-muted">
          {label}
        </label>
      )}
      <Select.Root
        value={shown._id}
        onValueChange={pick}
        onOpenChange={keepOpen}
        disabled={disabled}
        modal={false}
        items={options.map((option) => ({ value: option._id, label: nameOf(option) }))}
      >
        <Select.Trigger
          id={id}
          data-testid={testId ? `${testId} select-box` : 'select-box'}
          aria-label={label ? undefined : (name ?? nameVariable)}
          className={cn(
            fieldFrame({ size: 'form', disabled }),
            'w-full gap-1.5 px-2 text-left outline-none focus-visible:border-accent focus-visible:ring-1 focus-visible:ring-accent',
            className,
          )}
        >
          {shown.icon && <Icon icon={shown.icon} className="text-muted" />}
          <span className="min-w-0 flex-1 truncate">{nameOf(shown)}</span>
          {shown.isLive && <LiveDot />}
          <ChevronDown size={14} className="shrink-0 text-muted" aria-hidden />
        </Select.Trigger>
        <Select.Portal>
          <Select.Positioner sideOffset={5} alignItemWithTrigger={false} align="start" className="z-60">
            <Select.Popup
              className={cn(
                popup,
                'max-h-[min(288px,var(--available-height))] min-w-(--anchor-width) overflow-y-auto transition-opacity duration-100 data-ending-style:opacity-0',
                restrictWidth && 'max-w-[350px]',
              )}
            >
              {options.map((option) => (
                <Select.Item
                  key={option._id}
                  value={option._id}
                  label={nameOf(option)}
                  data-testid={[option.name || option.startNumber, 'select-box-option'].filter(Boolean).join(' ')}
                  className={cn(
                    popupItem,
                    'data-highlighted:bg-accent-fill data-highlighted:text-white data-selected:font-semibold',
                  )}
                >
                  {option.icon && <Icon icon={option.icon} />}
                  <Select.ItemText className="min-w-0 flex-1 truncate">{nameOf(option)}</Select.ItemText>
                  {option.isLive && <LiveDot />}
                  <Select.ItemIndicator>
                    <Check size={14} aria-hidden />
                  </Select.ItemIndicator>
                </Select.Item>
              ))}
            </Select.Popup>
          </Select.Positioner>
        </Select.Portal>
      </Select.Root>
    </div>
  );
}
