/*
 * A combobox: a text field with a floating list of options under it. The choice belongs to the
 * parent and comes in through `value`; only whether the list is open and what is typed are kept
 * here. Typed text narrows the options to rows, the keys or a click pick a row, and both ways end
 * in `choose`, which reports through `onChange`. Closing throws the typed text away, and the field
 * shows the parent's choice again.
 */
import {
  type FocusEvent,
  type FocusEventHandler,
  type KeyboardEvent,
  useEffect,
  useEffectEvent,
  useId,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { besideField } from './besideField.ts';
import { cn } from './cn.ts';
import { notTwice } from './doubleClick.ts';
import { FloatingPopup } from './FloatingPopup.tsx';
import { type FieldLook, fieldColours, fieldFrame } from './fieldLook.tsx';
import { TreeList } from './form/TreeList.tsx';
import { PillArea, SelectedItemPill } from './form/TreeViewParts.tsx';
import { useFilteredTreeNodeSearchResults } from './form/treeSearch.ts';
import { usePillFrame } from './form/useSteadyFrame.ts';
import { meantRow, useTreeList, visibleRows } from './form/useTreeList.ts';
import { Icon } from './Icon.tsx';
import { Check, ChevronDown, LoaderCircle, X } from './icons.ts';

type SearchOption<Value> = { label: string; value: Value };

/**
 * `isMulti` tells the two shapes apart, so a check of it also settles the types of `value` and
 * `onChange`.
 */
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
    /** For options that the server looks for: hears what is typed, and nothing when the list closes. */
    onSearch?: (text: string) => void;
    /**
     * Looks different from `locked` in the frame, but blocks the field in the same way.
     */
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

const rowHeight = 28;

/** A choice, single or multiple, from a list that is searched by typing. Only a pick changes it, never the typing. */
export function SearchSelect<Value>(props: SearchSelectProps<Value>) {
  // `isMulti`, `value` and `onChange` are read from `props` throughout, so that a check of
  // `props.isMulti` narrows the other two.
  const { options = [], state, hasChanged, locked, condensed, isSearchable = true } = props;
  const { isClearable, isLoading, placeholder = 'Select', textAlign = 'text-left', width } = props;
  type Option = SearchOption<Value>;
  const isDisabled = props.isDisabled || locked;

  // A click on the field flips this, except while `typed` is not null: then the click leaves the
  // list open.
  const [isOpen, setIsOpen] = useState(false);
  /** Null while nothing is typed: the field then shows the choice. */
  const [typed, setTyped] = useState<string | null>(null);
  // Lets `leave` tell a move of the focus into the list from one out of the control.
  const popup = useRef<HTMLDivElement>(null);
  const input = useRef<HTMLInputElement>(null);
  const listId = useId();

  // Both kinds become an array, so the rest can count and search alike: no choice is [], a single
  // one is an array of one.
  const chosen = props.isMulti ? (props.value ?? []) : props.value ? [props.value] : [];
  const { frame, pillArea } = usePillFrame(isOpen, chosen.length);
  // Compares the values with `===`, not the options. Options may be built anew on each render, but
  // a value that is an object has to stay the same object.
  const isChosen = ({ value }: Option) => chosen.some((option) => option.value === value);
  // An emptied field has '' in `typed`, which `??` keeps; with `||` the old label would jump back
  // as soon as the last letter was deleted. A multiple choice shows its names as pills, so its
  // text starts empty.
  const text = typed ?? (props.isMulti ? '' : (chosen[0]?.label ?? ''));
  // While the list is closed there is nothing to search, so it gets the empty array.
  const { searchResultList } = useFilteredTreeNodeSearchResults<Option>(isOpen ? options : none, typed ?? '');
  const rows = useMemo(() => visibleRows(searchResultList, () => false), [searchResultList]);

  // `typed` is still the value of this render after `setTyped(null)`, so the check below sees what
  // was there. A search by the parent is reset only if there was text.
  const close = () => {
    setIsOpen(false);
    setTyped(null);
    if (typed) props.onSearch?.('');
  };
  // Does nothing for a single choice, so Backspace in an emptied single field leaves the choice
  // alone.
  const remove = (option: Option) =>
    props.isMulti && props.onChange(chosen.filter(({ value }) => value !== option.value));
  // The button vanishes together with the choice, so the focus goes to the input first and isn't
  // lost.
  const clear = () => {
    input.current?.focus();
    if (!props.isMulti) props.onChange(null);
  };
  // Picking the single choice again just closes the list, without a call of `onChange`. In a
  // multiple choice a pick toggles and the list stays open: with A chosen, B gives [A, B], and A
  // then gives [B].
  const choose = (option: Option) => {
    if (!props.isMulti) {
      if (!isChosen(option)) props.onChange(option);
      return close();
    }
    // The search starts over after each pick, so the next one is made from the whole list.
    setTyped(null);
    if (typed) props.onSearch?.('');
    if (isChosen(option)) remove(option);
    else props.onChange([...chosen, option]);
  };
  const { list, keys, go } = useTreeList<Option>({
    id: listId,
    rows,
    choose: ({ item }) => choose(item),
    isTyping: isSearchable,
    close,
  });

  // An emptied field finds everything, of which nothing is meant. What the server finds it has put in order.
  const startAtMeant = useEffectEvent(() => {
    // Typed text without `onSearch` goes to the row that `meantRow` finds, or to the first if it
    // gives -1. With `onSearch` it is the first row at once.
    const meant = typed && !props.onSearch ? meantRow(rows, typed, () => true) : 0;
    list.setActive(typed ? Math.max(0, meant) : -1);
  });
  // Runs before the browser paints, so the new rows don't flash with the old active one. It
  // depends on `typed` alone: options that arrive later don't move the active row.
  useLayoutEffect(() => {
    if (typed !== null) startAtMeant();
  }, [typed]);

  // One turn later the list is there, and can scroll to its choice.
  const start = useEffectEvent(() => typed === null && go(Math.max(0, options.findIndex(isChosen))));
  // A list opened by typing is left to the effect above, as `start` checks that `typed` is null.
  // Otherwise a choice at index 3 starts at row 3, and no choice, -1, starts at row 0. Closing
  // within that turn cancels the timer.
  useEffect(() => {
    if (!isOpen) return;
    const timer = setTimeout(() => start());
    return () => clearTimeout(timer);
  }, [isOpen]);

  const pressKey = (event: KeyboardEvent) => {
    // Space opens only a field that can't be typed in; elsewhere it is a character.
    const opens = event.key === 'ArrowDown' || event.key === 'ArrowUp' || (!isSearchable && event.key === ' ');
    // Comes before the list's keys: with no text left, Backspace takes away the last pill, whether
    // the list is open or not.
    if (event.key === 'Backspace' && !text && chosen.length) remove(chosen[chosen.length - 1]);
    else if (isOpen) {
      // Without a row to choose it would submit the form around.
      if (event.key === 'Enter') event.preventDefault();
      keys.onKeyDown(event);
    } else if (opens) {
      // Keeps the key from moving the caret or scrolling the page. Other keys pass, so Enter on a
      // closed list can still submit a form.
      event.preventDefault();
      setIsOpen(true);
    }
  };
  // `relatedTarget` is null when the focus goes nowhere, which counts as leaving. A move into the
  // list neither closes it nor reaches the parent's `onBlur`.
  const leave = (event: FocusEvent<HTMLInputElement>) => {
    if (popup.current?.contains(event.relatedTarget)) return;
    close();
    props.onBlur?.(event);
  };

  // Made once and placed below either among the pills or alone.
  const field = (
    <input
      ref={input}
      id={props.id}
      role="combobox"
      aria-label={props['aria-label']}
      aria-expanded={isOpen}
      aria-autocomplete={isSearchable ? 'list' : 'none'}
      aria-controls={isOpen ? listId : undefined}
      aria-activedescendant={isOpen ? keys['aria-activedescendant'] : undefined}
      autoComplete="off"
      value={text}
      placeholder={chosen.length ? undefined : placeholder}
      readOnly={!isSearchable}
      disabled={isDisabled}
      data-testid={props.testId}
      onChange={({ target }) => {
        setTyped(target.value);
        props.onSearch?.(target.value);
        // Typing also opens a list that was closed, for example after a pick.
        setIsOpen(true);
      }}
      onKeyDown={pressKey}
      // What is typed then takes the place of the name that stands there.
      onFocus={(event) => {
        event.target.select();
        props.onFocus?.(event);
      }}
      onClick={({ currentTarget }) => typed === null && currentTarget.select()}
      onBlur={leave}
      className={cn(
        'h-full min-w-8 flex-1 truncate bg-transparent outline-none',
        props.isMulti && 'h-5 w-8',
        !isSearchable && 'cursor-default',
        textAlign,
      )}
    />
  );
  return (
    <>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the input has the keys */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: the input has the keys */}
      <div
        {...frame}
        onMouseDown={(event) => {
          // A press beside the text is one on the field.
          if (event.target === input.current) return;
          // Otherwise the press would blur the input, `leave` would close the list, and the click
          // that follows would open it again.
          event.preventDefault();
          input.current?.focus();
        }}
        onClick={notTwice(() => isDisabled || setIsOpen(!isOpen || typed !== null))}
        style={{ width, ...fieldColours({ hasChanged, backgroundColour: props.backgroundColour }) }}
        className={cn(
          fieldFrame({ state, hasChanged, locked, disabled: props.isDisabled, size: condensed ? 'compact' : 'form' }),
          'w-full gap-1 px-2',
          condensed && 'pr-1 pl-1.5',
          props.isMulti && (condensed ? 'h-auto min-h-6' : 'h-auto min-h-7'),
          props.className,
        )}
      >
        {props.isMulti ? (
          <PillArea
            ref={pillArea}
            className="h-full py-[3px]"
            pills={chosen.map((option) => (
              <SelectedItemPill
                key={String(option.value)}
                text={option.label}
                remove={isDisabled ? undefined : () => remove(option)}
              />
            ))}
          >
            {field}
          </PillArea>
        ) : (
          field
        )}
        {isLoading && <Icon icon={LoaderCircle} spin className="text-muted" />}
        {!props.isMulti && isClearable && chosen.length > 0 && (
          <MarkButton label="Clear" disabled={isDisabled} onClick={clear} />
        )}
        <ChevronDown
          size={condensed ? 12 : 14}
          aria-hidden
          className={cn('shrink-0', condensed ? 'opacity-60' : 'text-muted')}
        />
      </div>
      <FloatingPopup
        open={isOpen}
        floatingPositionRef={frame.ref}
        minWidthSameAsReference
        onClickOutside={close}
        label={props['aria-label'] ?? 'Options'}
        list={{ height: 288, rows: options.length }}
      >
        <div ref={popup}>
          <TreeList
            list={list}
            label={props['aria-label'] ?? 'Options'}
            multiple={props.isMulti}
            rowHeight={rowHeight}
            emptyText={isLoading ? 'Loading...' : undefined}
            stateOf={(option) => (isChosen(option) ? 'full' : 'none')}
            onRowClick={({ item }) => choose(item)}
            rowLook={() => ({ indent: 12 })}
          >
            {({ item }) => (
              <>
                <span className="min-w-0 flex-1 truncate">{item.label}</span>
                {isChosen(item) && <Check size={14} className="shrink-0 text-accent" aria-hidden />}
              </>
            )}
          </TreeList>
        </div>
      </FloatingPopup>
    </>
  );
}

/**
 * One array for all renders: a fresh [] each time would look like changed options to the search.
 */
const none: never[] = [];

const MarkButton = ({ label, disabled, onClick }: { label: string; disabled?: boolean; onClick: () => void }) => (
  <button
    type="button"
    aria-label={label}
    {...besideField}
    disabled={disabled}
    onClick={(event) => {
      // The field around listens for clicks too and would open or close its list.
      event.stopPropagation();
      onClick();
    }}
    className="grid size-4 shrink-0 place-items-center rounded-sm text-muted enabled:hover:bg-error-soft enabled:hover:text-error"
  >
    <X size={10} aria-hidden />
  </button>
);
