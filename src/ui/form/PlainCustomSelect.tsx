import { type FocusEvent, type Ref, useImperativeHandle, useMemo, useRef, useState } from 'react';
import { Spinner } from '../Button.tsx';
import { cn } from '../cn.ts';
import { notTwice } from '../doubleClick.ts';
import { FloatingPopup } from '../FloatingPopup.tsx';
import { fieldColours } from '../fieldLook.tsx';
import { ChevronDown, X } from '../icons.ts';
import { isToldByEnd } from '../isToldByEnd.ts';
import { PlainBase } from './PlainBase.tsx';
import { plainBaseClasses } from './plainBaseClasses.ts';
import { SelectList } from './SelectList.tsx';
import {
  type DisplayRules,
  fullBranches,
  indexOptions,
  type OptionIndex,
  type SelectOption,
  type ShownEntry,
  shownEntry,
} from './selectOptions.ts';
import { leavesOf, selectionStates } from './treeSelection.ts';
import { type PlainControlProps, usePlainControl } from './usePlainControl.ts';
import { chooseValues, useOfferedValues, useSelectValue } from './useSelectValue.ts';
import { useSteadyFrame } from './useSteadyFrame.ts';
import { isLetter } from './useTreeList.ts';

type Common<V> = Omit<PlainControlProps, 'dataTestId'> &
  DisplayRules & {
    ref?: Ref<HTMLButtonElement>;
    options: readonly SelectOption<V>[];
    /** Called when an element of the select loses the focus. */
    onBlur?: () => void;
    'data-testid'?: string;
    /** "auto": from ten options of all levels on */
    enableSearch?: 'auto' | boolean;
    emptyMessage?: string;
    /** Branches get a mark that selects all their leaves; a single select can then pick a branch. */
    selectingParentSelectsChildren?: boolean;
    autoSelectIfSingleOption?: boolean;
    autoSelectFirstOption?: boolean;
  };
type Single<V> = {
  select: 'single';
  value?: V | null;
  defaultValue?: V | null;
  /** Also told of what the select picks or drops by itself. */
  onChange?(value: V | null): void;
  /** Told only of what a person chose: for a value that is stored at once. */
  onChoose?(value: V | null): void;
};
type Multiple<V> = {
  select: 'multiple';
  value?: readonly V[];
  defaultValue?: readonly V[];
  onChange?(values: V[]): void;
  onChoose?(values: V[]): void;
  multipleBadgesLayout?: 'single-line' | 'multi-line';
  /** A branch whose leaves are all selected shows as one badge. */
  collapseFullySelectedParents?: boolean;
};
export type PlainCustomSelectProps<V> = Common<V> & (Single<V> | Multiple<V>);

/** px by which an arrow key moves a row of badges that is longer than its field */
const badgeStep = 40;

const badgeGaps = { loose: 'gap-2', normal: 'gap-1.5', tight: 'gap-1', _internal_only_none: 'gap-1' };

/** A single or multiple choice from a list or a tree. */
export function PlainCustomSelect<V>(props: PlainCustomSelectProps<V>) {
  const { options, select, emptyMessage = 'No Data' } = props;
  const { settings, element } = usePlainControl({ ...props, dataTestId: props['data-testid'] });
  const listId = `${element.id}list`;
  const [isOpen, setIsOpen] = useState(false);
  /** What has opened the list, when it was a letter. */
  const typed = useRef('');
  const area = useRef<HTMLSpanElement>(null);
  const button = useRef<HTMLButtonElement>(null);
  const popup = useRef<HTMLDivElement>(null);
  useImperativeHandle(props.ref, () => button.current as HTMLButtonElement);

  const index = indexOptions(options);
  const [values, change] = useSelectValue(props);
  const isBlocked = settings.disabled || settings.loading || Boolean(props.readOnly);
  useOfferedValues(props, index, [values, change], isBlocked);
  const choose = (next: V[]) => chooseValues(props, index, change, next);

  const isOnlyChoice = select === 'single' && !props.nullable && index.size === 1 && index.has(values[0]);
  const isDisabled = settings.disabled || !options.length || isOnlyChoice;
  const canOpen = !isBlocked && !isDisabled;

  // A page may hold a hundred closed selects with long lists.
  const needsStates = isOpen || (select === 'multiple' && props.collapseFullySelectedParents);
  const states = useMemo(() => {
    const chosen = new Set(values);
    return selectionStates(needsStates ? options : [], (option) => !option.children && chosen.has(option.value));
  }, [options, values, needsStates]);
  const entries = entriesOf(props, values, index, states);
  const first = entries[0];
  const badges = select === 'multiple' ? entries : [];
  const badgeRow = useSteadyFrame(area, isOpen, badges.length);
  const text = [!options.length && emptyMessage, select === 'single' && first?.label].filter(Boolean).join(' - ');

  const isEndShown = useMemo(() => isToldByEnd(text, labelsOf(index)), [text, index]);

  const listName = props.label ?? props['aria-label'] ?? 'Options';

  const open = (letter = '') => {
    typed.current = letter;
    setIsOpen(true);
  };
  const close = () => {
    if (popup.current?.contains(document.activeElement)) button.current?.focus();
    setIsOpen(false);
  };
  /** The badge goes, and the focus must not go with it. */
  const removeBadge = (removed: readonly V[]) => {
    button.current?.focus();
    choose(values.filter((value) => !removed.includes(value)));
  };
  const leave = (event: FocusEvent) => {
    const next = event.relatedTarget;
    if (!area.current?.contains(next) && !popup.current?.contains(next)) props.onBlur?.();
  };

  return (
    <PlainBase {...settings} disabled={isDisabled} inputWrapperRef={area}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: hears the focus leave the controls inside */}
      <span
        onBlur={leave}
        style={fieldColours({ backgroundColour: first?.backgroundColor, textColour: first?.color })}
        className="relative flex items-center gap-1.5"
      >
        {badges.length > 0 && (
          <span
            ref={badgeRow}
            // Read-only, nothing else in here takes the focus, and the keyboard must reach what is scrolled away.
            // Otherwise the button scrolls it, or the browser would make it a stop without a name.
            {...(props.readOnly ? { tabIndex: 0, role: 'group', 'aria-label': listName } : { tabIndex: -1 })}
            className={cn(
              'relative flex min-w-0',
              badgeGaps[settings.spacing],
              select === 'multiple' && props.multipleBadgesLayout === 'multi-line' && 'max-h-full flex-wrap',
              canOpen || props.readOnly ? 'overflow-x-auto [scrollbar-width:none]' : 'overflow-hidden',
            )}
          >
            {badges.map((badge) => (
              <Badge
                key={String(badge.values[0])}
                label={badge.label}
                isEndShown={isToldByEnd(badge.label, labelsOf(index))}
                remove={canOpen ? () => removeBadge(badge.values) : undefined}
              />
            ))}
          </span>
        )}
        <button
          {...element}
          ref={button}
          type="button"
          role="combobox"
          aria-haspopup="listbox"
          aria-expanded={isOpen}
          aria-controls={isOpen ? listId : undefined}
          aria-description={
            [element['aria-description'], ...badges.map((badge) => badge.label)].filter(Boolean).join(', ') || undefined
          }
          disabled={!canOpen}
          onClick={notTwice(() => (isOpen ? close() : open()))}
          onKeyDown={(event) => {
            if (event.key === 'ArrowLeft') badgeRow.current?.scrollBy(-badgeStep, 0);
            else if (event.key === 'ArrowRight') badgeRow.current?.scrollBy(badgeStep, 0);
            else if (event.key === 'ArrowDown' || event.key === 'ArrowUp') open();
            else if (isLetter(event)) open(event.key);
            else return;
            event.preventDefault();
          }}
          // The whole area opens the list; only the badges lie above it.
          className="flex min-w-2 flex-1 items-center text-left outline-none after:absolute after:inset-0"
        >
          <span className={cn('truncate', plainBaseClasses.keepHeightWhenEmpty)} dir={dirOf(isEndShown)}>
            {text && <bdi>{text}</bdi>}
          </span>
        </button>
        {settings.loading && <Spinner />}
        <ChevronDown
          aria-hidden
          className={cn('size-3.5 shrink-0 text-muted transition-transform', isOpen && 'rotate-180')}
        />
        <FloatingPopup
          open={isOpen && canOpen}
          floatingPositionRef={area}
          minWidthSameAsReference
          onClickOutside={close}
          list={{ height: 150, rows: index.size }}
          className="py-0"
          label={listName}
        >
          <SelectList
            id={listId}
            ref={popup}
            typed={typed.current}
            label={listName}
            options={options}
            values={values}
            states={states}
            isMultiple={select === 'multiple'}
            nullable={select === 'single' && !index.has(null as V) ? props.nullable : false}
            hasSearch={
              props.enableSearch === undefined || props.enableSearch === 'auto' ? index.size >= 10 : props.enableSearch
            }
            canPickBranches={props.selectingParentSelectsChildren}
            size={settings.size}
            spacing={settings.spacing}
            onChange={choose}
            close={close}
          />
        </FloatingPopup>
      </span>
    </PlainBase>
  );
}

function entriesOf<V>(
  props: PlainCustomSelectProps<V>,
  values: readonly V[],
  index: OptionIndex<V>,
  states: ReturnType<typeof selectionStates<SelectOption<V>>>,
): ShownEntry<V>[] {
  const branches =
    props.select === 'multiple' && props.collapseFullySelectedParents ? fullBranches(props.options, states) : undefined;
  const shown = new Map<V, ShownEntry<V>>();
  for (const value of values) {
    const branch = branches?.get(value);
    const entry = shownEntry(branch ? branch.value : value, index, props);
    if (entry)
      shown.set(entry.values[0], branch ? { ...entry, values: leavesOf(branch).map((leaf) => leaf.value) } : entry);
  }
  return [...shown.values()];
}

const labelsOf = <V,>(index: OptionIndex<V>) => Array.from(index.values(), ({ option }) => option.label);

/** Cuts a text at its beginning. */
const dirOf = (isEndShown: boolean) => (isEndShown ? 'rtl' : undefined);

interface BadgeProps {
  label: string;
  isEndShown: boolean;
  remove?: () => void;
}

const Badge = ({ label, isEndShown, remove }: BadgeProps) => (
  <button
    type="button"
    // The list removes by keyboard too, without a stop at every badge on the way through the form.
    tabIndex={-1}
    disabled={!remove}
    onClick={remove}
    aria-label={`Remove ${label}`}
    className="relative z-1 flex max-w-full shrink-0 items-center gap-1 rounded-sm bg-strip px-1.5 text-xs text-strong enabled:hover:bg-error-soft enabled:hover:text-error"
  >
    <span className="truncate text-left" dir={dirOf(isEndShown)}>
      <bdi>{label}</bdi>
    </span>
    <X aria-hidden className="size-2.5 shrink-0" />
  </button>
);
