/*
 * Shows the options of an open select as a list or a tree, and turns clicks and keys into a new
 * selection for the caller. The options are narrowed by the search text, then laid out as rows
 * according to the open branches. useTreeList keeps the active row and handles the keys, and
 * TreeList draws the rows. The keys are attached to the search field or, where there is none, to
 * the list itself.
 */
import { type Ref, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { IconButton } from '../Button.tsx';
import { cn } from '../cn.ts';
import { fieldColours } from '../fieldLook.tsx';
import { Check, ChevronDown, ChevronRight } from '../icons.ts';
import { PlainInput } from './PlainInput.tsx';
import { type PlainSize, type PlainSpacing, plainBaseClasses } from './plainBaseClasses.ts';
import { type DisplayRules, nullLabel, type SelectOption } from './selectOptions.ts';
import { FoldMark, SelectionMark, TreeList } from './TreeList.tsx';
import { flatten, useFilteredTreeNodeSearchResults } from './treeSearch.ts';
import { leavesOf, type SelectionState } from './treeSelection.ts';
import { meantRow, type TreeRow, useTreeList, visibleRows } from './useTreeList.ts';

/** px: one text line and the spacing above and below it */
const rowHeights = {
  normal: { loose: 30, normal: 26, tight: 22, _internal_only_none: 18 },
  sm: { loose: 28, normal: 24, tight: 20, _internal_only_none: 16 },
};

type SelectListProps<V> = {
  id: string;
  ref?: Ref<HTMLDivElement>;
  label: string;
  options: readonly SelectOption<V>[];
  /** The first letter of what is looked for. */
  typed: string;
  values: readonly V[];
  /**
   * The selection marks read this, as do toggling and row states in a multiple select; the rows of
   * a single select go by `values`.
   */
  states: ReadonlyMap<V, SelectionState>;
  isMultiple: boolean;
  /** offers null as the first choice */
  nullable: DisplayRules['nullable'];
  hasSearch: boolean;
  canPickBranches?: boolean;
  size: PlainSize;
  spacing: PlainSpacing;
  /**
   * Receives the whole new selection, not the change; a single select gives an array of one.
   */
  onChange: (values: V[]) => void;
  close: () => void;
};

/** The open list of a select: the focus is in its search field, or on the list itself. */
export function SelectList<V>(props: SelectListProps<V>) {
  const { options, values, states, isMultiple, nullable, hasSearch, canPickBranches, onChange, close } = props;
  // Without a search field the letter must not filter, since nothing would show it or let it be
  // deleted; it is used further down to find a row.
  const [searchText, setSearchText] = useState(hasSearch ? props.typed : '');
  const [openBranches, setOpenBranches] = useState<ReadonlySet<V>>(new Set());
  const { userIsSearching, searchResultList } = useFilteredTreeNodeSearchResults(options, searchText);

  const rows = useMemo(() => {
    // A search opens every branch so that no hit stays folded away. The user's own open branches
    // are left as they are and count again once the text is cleared.
    const found = visibleRows(searchResultList, (option) => userIsSearching || openBranches.has(option.value));
    if (!nullable || userIsSearching) return found;
    // This row is put in after the search, so no search text finds it; during a search it is left
    // out altogether.
    return [{ item: { label: nullLabel(nullable), value: null as V }, level: 0 }, ...found];
  }, [searchResultList, userIsSearching, openBranches, nullable]);

  const fold = ({ item, isOpen }: TreeRow<SelectOption<V>>) => {
    // React compares state by identity: changing the old set in place would not draw the list
    // anew.
    const next = new Set(openBranches);
    if (isOpen) next.delete(item.value);
    else next.add(item.value);
    setOpenBranches(next);
  };
  const toggle = (option: SelectOption<V>) => {
    if (!isMultiple) {
      // Choosing the option that is already chosen doesn't clear it; it reports the same value and
      // closes the list.
      onChange([option.value]);
      return close();
    }
    const leaves = leavesOf(option).map((leaf) => leaf.value);
    const isFull = states.get(option.value) === 'full';
    // A partly chosen branch is filled, not cleared. With values [1, 2] and a branch of leaves 2
    // and 3, the result is [1, 2, 3], where the Set drops the second 2; toggling the branch again,
    // now full, leaves [1].
    onChange(isFull ? values.filter((value) => !leaves.includes(value)) : [...new Set([...values, ...leaves])]);
  };

  const { list, keys, go, findByLetters } = useTreeList({
    id: props.id,
    rows,
    fold,
    // From the keyboard a branch is chosen where branches can be picked. A click on its row folds
    // it in either case, and its mark is what selects it.
    choose: (row) => (row.item.children && !canPickBranches ? fold(row) : toggle(row.item)),
    isTyping: searchText !== '',
    close,
  });

  // Whoever types a name and presses Enter means what can be chosen, and no heading above it.
  const [placedFor, setPlacedFor] = useState('');
  // Setting state while rendering makes React render again before anything is painted, so the
  // active row fits the new rows at once. Storing the text first ends the loop. As `placedFor`
  // starts empty, a list opened with a letter in its search field is placed too.
  if (placedFor !== searchText) {
    setPlacedFor(searchText);
    const meant = meantRow(rows, searchText, (item) => canPickBranches || !item.children);
    // Where nothing fits, the first row becomes active.
    list.setActive(Math.max(0, meant));
  }

  // Starts on the chosen option, with the keyboard at once: who opens it by Enter may already be typing.
  const search = useRef<HTMLInputElement>(null);
  // The ref keeps the function of the first render, so this sees the rows and values the list was
  // opened with.
  const start = useRef(() => {
    const chosen = rows.findIndex((row) => values.includes(row.item.value));
    // With a search field the letter is already the search text, and the placing above has dealt
    // with it. Otherwise the first chosen row is taken, if there is one among the visible rows.
    if (props.typed) hasSearch || findByLetters(props.typed);
    else if (chosen >= 0) go(chosen);
    // Without a search field the list itself takes the focus, since TreeList makes it focusable
    // when it is given the keys.
    (search.current ?? document.getElementById(list.id))?.focus();
  });
  // The effect below runs on mounting only; through the effect event its timer still reads the
  // current active row.
  const showActive = useEffectEvent(() => list.active >= 0 && go(list.active));
  useEffect(() => {
    start.current();
    // One turn later the rows have their places.
    const timer = setTimeout(() => showActive());
    return () => clearTimeout(timer);
  }, []);

  // Looks at all options, not at the search results, so the list keeps its role while someone is
  // typing.
  const isTree = useMemo(() => flatten(options).some((option) => option.children || option.actions?.length), [options]);
  return (
    <div ref={props.ref} className={cn('py-1', plainBaseClasses.size[props.size])}>
      {hasSearch && (
        <div className="sticky top-0 z-1 -mt-1 bg-raised p-1">
          <PlainInput
            ref={search}
            autoFocus
            value={searchText}
            onChange={setSearchText}
            placeholder="Search..."
            aria-label="Search"
            size={props.size}
            spacing={props.spacing}
            disabled={false}
            loading={false}
            {...keys}
          />
        </div>
      )}
      <TreeList
        list={list}
        keys={hasSearch ? undefined : keys}
        label={props.label}
        multiple={isMultiple}
        isTree={isTree}
        rowHeight={rowHeights[props.size][props.spacing]}
        stateOf={(option) => (isMultiple ? states.get(option.value) : values.includes(option.value) ? 'full' : 'none')}
        onRowClick={(row) => (row.item.children ? fold(row) : toggle(row.item))}
        rowLook={({ item, level }) => ({
          indent: 8 + 12 * level,
          colours: fieldColours({ backgroundColour: item.backgroundColor, textColour: item.color }),
        })}
      >
        {({ item, level, isOpen }, isActive) => (
          <>
            {!canPickBranches && (
              <FoldMark level={level} isOpen={isOpen} openMark={ChevronDown} closedMark={ChevronRight} />
            )}
            {(isMultiple && !item.children) || (canPickBranches && item.children) ? (
              <SelectionMark state={states.get(item.value)} onClick={() => toggle(item)} />
            ) : null}
            <span className="flex-1 truncate">{item.label}</span>
            {!isMultiple && values.includes(item.value) && <Check aria-hidden className="size-3.5 text-accent" />}
            {item.actions?.map((action) => (
              <IconButton
                key={action.toolTip}
                icon={action.icon}
                label={action.toolTip}
                small
                tabIndex={isActive ? 0 : -1}
                onClick={(event) => {
                  // Otherwise the click would go on to the row and choose or fold it as well.
                  event.stopPropagation();
                  action.handlerFunction();
                }}
              />
            ))}
          </>
        )}
      </TreeList>
    </div>
  );
}
