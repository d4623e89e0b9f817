import { Combobox } from '@base-ui/react/combobox';
import type { FocusEventHandler } from 'react';
import { cn } from './cn.ts';
import { popup, popupItem } from './FloatingPopup.tsx';
import { type FieldLook, fieldColours, fieldFrame } from './fieldLook.tsx';
import { Icon } from './Icon.tsx';
import { Check, ChevronDown, LoaderCircle, X } from './icons.ts';

type SearchOption<Value> = { label: string; value: Value };

type Choice<Value> =
  | {
      isMulti?: false;
      value?: SearchOption<Value> | null;
      onChange: (option: SearchOption<Value> | null) => void;
    }
  | {
      isMulti: true;
      value?: readonly SearchOption<Value>[] | null;
      onChange: (options: SearchOption<Value>[]) => void;
    };

type SearchSelectProps<Value> = Choice<Value> &
  Pick<FieldLook, 'state' | 'hasChanged' | 'locked'> & {
    options?: readonly SearchOption<Value>[];
    backgroundColour?: string | null;
    condensed?: boolean;
    textAlign?: 'text-left' | 'text-center' | 'text-right';
    /** Any width of CSS. */
    width?: string | number;
    /** Whether typing filters the options. */
    isSearchable?: boolean;
    isDisabled?: boolean;
    isLoading?: boolean;
    /** The single choice may be taken back. */
    isClearable?: boolean;
    placeholder?: string;
    onFocus?: FocusEventHandler;
    onBlur?: FocusEventHandler;
    id?: string;
    'aria-label'?: string;
    testId?: string;
    className?: string;
  };

/** A choice, single or multiple, from a list that is searched by typing. */
export function SearchSelect<Value>(props: SearchSelectProps<Value>) {
  const { options = [], state, hasChanged, locked, condensed, isDisabled, isSearchable = true } = props;
  const { isClearable, isLoading, placeholder = 'Select', textAlign = 'text-left', width } = props;
  type Option = SearchOption<Value>;

  const change = (next: Option | Option[] | null) => {
    if (props.isMulti) props.onChange((next ?? []) as Option[]);
    // Emptying the search text is no choice.
    else if (next || isClearable) props.onChange(next as Option | null);
  };
  const chosen = props.isMulti ? (props.value ?? []) : [];
  const input = (
    <Combobox.Input
      id={props.id}
      aria-label={props['aria-label']}
      placeholder={chosen.length ? undefined : placeholder}
      readOnly={!isSearchable}
      onFocus={props.onFocus}
      onBlur={props.onBlur}
      data-testid={props.testId}
      className={cn('h-full min-w-8 flex-1 bg-transparent outline-none', !isSearchable && 'cursor-default', textAlign)}
    />
  );

  return (
    <Combobox.Root<Option, boolean>
      items={options}
      multiple={!!props.isMulti}
      value={(props.value ?? (props.isMulti ? [] : null)) as Option}
      onValueChange={change}
      isItemEqualToValue={(a, b) => a?.value === b?.value}
      disabled={isDisabled || locked}
      autoHighlight
      filter={isSearchable ? undefined : null}
    >
      <Combobox.InputGroup
        style={{ width, ...fieldColours({ hasChanged, backgroundColour: props.backgroundColour }) }}
        className={cn(
          fieldFrame({ state, hasChanged, locked, disabled: isDisabled, size: condensed ? 'compact' : 'form' }),
          'w-full gap-1 pr-1 pl-2',
          condensed && 'pl-1.5',
          props.isMulti && (condensed ? 'h-auto min-h-6' : 'h-auto min-h-7'),
          props.className,
        )}
      >
        {props.isMulti ? (
          <Combobox.Chips className="flex min-w-0 flex-1 flex-wrap items-center gap-1 py-0.5">
            {chosen.map((option) => (
              <Combobox.Chip
                key={String(option.value)}
                aria-label={option.label}
                className="inline-flex h-5 items-center gap-1 rounded-sm bg-strip pr-0.5 pl-1.5 text-xs text-strong outline-none data-highlighted:bg-accent-soft"
              >
                {option.label}
                <Combobox.ChipRemove
                  aria-label={`Remove ${option.label}`}
                  className="grid size-4 place-items-center rounded-sm text-muted hover:bg-error-soft hover:text-error"
                >
                  <X size={10} aria-hidden />
                </Combobox.ChipRemove>
              </Combobox.Chip>
            ))}
            {input}
          </Combobox.Chips>
        ) : (
          input
        )}
        {isLoading && <Icon icon={LoaderCircle} spin className="text-muted" />}
        {isClearable && (
          <Combobox.Clear aria-label="Clear" className="grid size-4 shrink-0 place-items-center text-muted">
            <X size={12} aria-hidden />
          </Combobox.Clear>
        )}
        <Combobox.Trigger
          tabIndex={-1}
          aria-label="Show the options"
          className="grid size-4 shrink-0 place-items-center opacity-60"
        >
          <ChevronDown size={condensed ? 12 : 14} aria-hidden />
        </Combobox.Trigger>
      </Combobox.InputGroup>
      <Combobox.Portal>
        <Combobox.Positioner sideOffset={5} align="start" className="z-60 outline-none">
          <Combobox.Popup className={cn(popup, 'max-w-(--available-width) min-w-(--anchor-width)')}>
            <Combobox.Empty>
              <div className="px-3 py-1.5 text-muted">{isLoading ? 'Loading...' : 'No options'}</div>
            </Combobox.Empty>
            <Combobox.List className="max-h-[min(288px,var(--available-height))] overflow-y-auto outline-none">
              {(option: Option) => (
                <Combobox.Item key={String(option.value)} value={option} className={popupItem}>
                  <span className="min-w-0 flex-1 truncate">{option.label}</span>
                  <Combobox.ItemIndicator>
                    <Check size={14} className="text-accent" aria-hidden />
                  </Combobox.ItemIndicator>
                </Combobox.Item>
              )}
            </Combobox.List>
          </Combobox.Popup>
        </Combobox.Positioner>
      </Combobox.Portal>
    </Combobox.Root>
  );
}
