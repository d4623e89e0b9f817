import { type ReactNode, useEffect, useEffectEvent, useId, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { Button } from '../Button.tsx';
import { besideField } from '../besideField.ts';
import { cn } from '../cn.ts';
import { isSecondClick } from '../doubleClick.ts';
import { FloatingPopup } from '../FloatingPopup.tsx';
import { formFields } from '../fieldLook.tsx';
import { ChevronDown, ChevronUp, Minus, Plus } from '../icons.ts';
import { OutsideDetector } from './OutsideDetector.tsx';
import { plainBaseClasses } from './plainBaseClasses.ts';
import { FoldMark, SelectionMark, TreeList } from './TreeList.tsx';
import {
  PillArea,
  SelectedItemPill,
  TreeViewDropDownWrapper,
  TreeViewInputWrapper,
  TreeViewWrapper,
} from './TreeViewParts.tsx';
import { useAllSearchResultNodesOpened, useFilteredTreeNodeSearchResults } from './treeSearch.ts';
import { selectionStates } from './treeSelection.ts';
import {
  findAllSelectedNodes,
  labelPath,
  type SelectedEntry,
  type TreeViewItemData,
  withLeavesOf,
  withoutLeavesOf,
} from './treeViewSelection.ts';
import { usePillFrame } from './useSteadyFrame.ts';
import { meantRow, type TreeRow, useTreeList, visibleRows } from './useTreeList.ts';

export type TreeViewProps = {
  data: readonly TreeViewItemData[];
  /** the selection, when the caller keeps it */
  value?: readonly SelectedEntry[] | null;
  onChange?: (selection: SelectedEntry[]) => void;
  /** no input frame */
  onlyShowList?: boolean;
  /** the list stands in the page, without a limit of its height */
  isAlwaysOpen?: boolean;
  /** Branches carry a mark that selects or clears all their leaves. */
  allowParentSelect?: boolean;
  /** The search field moves into the drop-down. */
  condensed?: boolean;
  dropDownFitContent?: boolean;
  isReadOnly?: boolean;
  /** The pills scroll within a limited height. */
  overflowSelection?: boolean;
  /** The items are on their way. Tab leads to the field all the same, and what is typed waits for them. */
  isLoading?: boolean;
  emptyMessage?: string;
  labelAsPath?: boolean;
  /** Words may stand anywhere on the way down to an item. */
  searchesPaths?: boolean;
  /** Texts that are not in the tree can be added. */
  displayAlsoIndividualKey?: boolean;
  /** One item at most, never a branch: the next one takes its place, and the list closes. */
  isSingle?: boolean;
  /** Items that others have: muted, and typing leads to the first that is free. */
  taken?: ReadonlySet<string>;
  /** id of the search field */
  fieldName?: string;
  testid?: string;
  initiallyOpenNodes?: readonly string[];
  /** the soft ground of forms whose owner holds the values */
  rhcStyling?: boolean;
  /** name for assistive technology */
  label?: string;
  /** What stands at the end of a row */
  endOf?: (item: TreeViewItemData) => ReactNode;
};

const noSelection: SelectedEntry[] = [];

/** Any number of items from a tree: pills for the chosen ones, a search field and a drop-down list. */
export function TreeView(props: TreeViewProps) {
  const { data, isSingle = false, condensed, isReadOnly, displayAlsoIndividualKey, testid } = props;
  const { allowParentSelect = !isSingle } = props;
  const [own, setOwn] = useState(noSelection);
  const selection = props.value === undefined ? own : (props.value ?? noSelection);
  const hasItems = data.length > 0;
  const isWaiting = !hasItems && !!props.isLoading && !condensed && !isReadOnly;
  const isUsable = hasItems || isWaiting;
  const [isOpen, setIsOpen] = useState(false);
  const [searchText, setSearchText] = useState('');
  const [ownOpen, setOwnOpen] = useState<readonly string[]>(props.initiallyOpenNodes ?? []);
  const { frame, pillArea } = usePillFrame(isOpen, selection.length);
  const search = useRef<HTMLInputElement>(null);
  const button = useRef<HTMLButtonElement>(null);
  const standsInPage = props.isAlwaysOpen || props.onlyShowList;
  const isListShown = standsInPage || isOpen;

  const { userIsSearching, searchResultList } = useFilteredTreeNodeSearchResults(data, searchText, props.searchesPaths);
  const openNodes = useAllSearchResultNodesOpened(userIsSearching, ownOpen, searchResultList);
  const rows = useMemo(() => {
    const open = new Set(openNodes);
    return visibleRows(searchResultList, (item) => open.has(item.value));
  }, [searchResultList, openNodes]);
  const states = useMemo(() => {
    const selected = new Set(selection.map((entry) => entry.value));
    return selectionStates(data, (item) => selected.has(item.value));
  }, [data, selection]);

  const change = (next: SelectedEntry[]) => {
    setOwn(next);
    props.onChange?.(next);
  };
  const toggle = (item: TreeViewItemData) => {
    if (isSingle) {
      change([{ label: item.label, value: item.value }]);
      close();
      return;
    }
    change(states.get(item.value) === 'full' ? withoutLeavesOf(item, selection) : withLeavesOf(item, selection));
    // The next name takes the place of the one that was looked for.
    if (document.activeElement === search.current) search.current?.select();
  };
  const addText = () => {
    if (isSingle) close();
    else setSearchText('');
    const entry = { label: searchText, value: searchText };
    if (!selection.some(({ value }) => value === searchText)) change(isSingle ? [entry] : [...selection, entry]);
  };
  const fold = ({ item, isOpen }: TreeRow<TreeViewItemData>) =>
    setOwnOpen(isOpen ? ownOpen.filter((value) => value !== item.value) : [...ownOpen, item.value]);
  const close = () => {
    // The condensed layout takes its search field away with the list.
    if (condensed && document.activeElement === search.current) button.current?.focus();
    setIsOpen(false);
    setSearchText('');
    list.setActive(-1);
  };

  // At once, since people go on typing, and one turn later: in the condensed layout the search field comes with the
  // drop-down.
  useEffect(() => {
    if (!isOpen || standsInPage) return;
    const focusSearch = () => search.current?.focus();
    focusSearch();
    const timer = setTimeout(focusSearch);
    return () => clearTimeout(timer);
  }, [isOpen, standsInPage]);

  const { list, keys, go } = useTreeList({
    id: useId(),
    rows,
    fold,
    choose: (row) => {
      if (isReadOnly || row.item.disabled) return;
      if (row.item.children && !allowParentSelect) fold(row);
      else toggle(row.item);
    },
    isTyping: searchText !== '',
    close: isOpen && !standsInPage ? close : undefined,
  });

  const startAtItem = useEffectEvent(() => {
    const isItem = (item: TreeViewItemData) => allowParentSelect || !item.children;
    const first = meantRow(rows, searchText, isItem);
    if (!isSingle) return go(first);
    // The same of another branch, such as the next wheel, is meant before what stands beside it.
    const isMeant = ({ item }: TreeRow<TreeViewItemData>) =>
      item.label === rows[first]?.item.label && !props.taken?.has(item.value);
    const free = rows.findIndex((row) => isItem(row.item) && isMeant(row));
    go(free < 0 ? first : free);
  });
  // Before the next key: an Enter right after the last letter takes the item, too.
  useLayoutEffect(() => {
    if (searchText && hasItems) startAtItem();
  }, [searchText, hasItems]);

  const canAddText = displayAlsoIndividualKey && userIsSearching && !searchResultList.length;
  const searchField = isUsable && (
    <input
      ref={search}
      id={props.fieldName}
      data-testid={testid && `${testid}-search`}
      type="text"
      autoComplete="off"
      value={searchText}
      disabled={isReadOnly}
      placeholder={isWaiting ? props.emptyMessage : 'Search...'}
      aria-label={props.label ? `${props.label}: search` : 'Search'}
      onFocus={() => setIsOpen(true)}
      // Escape has closed the list and left the focus here.
      onClick={() => setIsOpen(true)}
      // Whoever has gone on isn't called back by the list.
      onBlur={isWaiting ? close : undefined}
      onChange={(event) => {
        setSearchText(event.currentTarget.value);
        setIsOpen(true);
        list.setActive(0);
      }}
      {...keys}
      onKeyDown={(event) => {
        if (event.key === 'Enter' && canAddText) {
          event.preventDefault();
          addText();
        } else if (event.key === 'ArrowDown' && !isListShown) setIsOpen(true);
        else keys.onKeyDown(event);
        // Whoever looks for an item that isn't there, or has opened the list, doesn't send the form around.
        if (event.key === 'Enter' && (searchText || isOpen)) event.preventDefault();
      }}
      aria-controls={isListShown ? list.id : undefined}
      className={cn(
        'h-5 w-24 min-w-24 flex-1 bg-transparent px-1 outline-none',
        condensed &&
          'sticky top-0 z-1 m-1 min-h-6 w-auto flex-none rounded-sm border border-line border-b-off bg-field focus:border-accent focus:ring-1 focus:ring-accent',
      )}
    />
  );

  const dropDown = (
    <TreeViewDropDownWrapper>
      {condensed && searchField}
      <TreeList
        list={list}
        keys={props.onlyShowList && !condensed ? keys : undefined}
        label={props.label ?? 'Items'}
        isTree
        multiple
        wraps={props.isAlwaysOpen}
        rowHeight={condensed ? 24 : 28}
        emptyText={userIsSearching && !canAddText ? undefined : ''}
        stateOf={(item) => states.get(item.value)}
        onRowClick={(row) => (row.item.children ? fold(row) : isReadOnly || toggle(row.item))}
        rowLook={({ item, level }) => ({
          indent: 8 + level * (allowParentSelect ? 18 : 10),
          colours: props.taken?.has(item.value) ? { color: 'var(--color-muted)' } : undefined,
          disabled: item.disabled,
        })}
      >
        {({ item, level, isOpen }) => (
          <>
            <FoldMark level={level} isOpen={isOpen} openMark={Minus} closedMark={Plus} />
            {!isSingle && (allowParentSelect || !item.children) && (
              <SelectionMark
                state={states.get(item.value)}
                onClick={isReadOnly || item.disabled ? undefined : () => toggle(item)}
              />
            )}
            <span className="truncate in-data-wraps:line-clamp-3 in-data-wraps:whitespace-normal" title={item.label}>
              {item.label}
            </span>
            {props.endOf?.(item)}
          </>
        )}
      </TreeList>
      {canAddText && (
        <Button ghost icon={Plus} className="m-1 justify-start font-mono" onClick={addText}>
          {searchText}
        </Button>
      )}
    </TreeViewDropDownWrapper>
  );

  const { labelAsPath } = props;
  const pills = useMemo(() => {
    const textOf = ({ label, value }: SelectedEntry) =>
      (labelAsPath && label !== value && labelPath(data, value)?.join('/')) || label;
    // One item never stands for its branch, even where there is no other in it.
    const shown = isSingle ? selection : findAllSelectedNodes(data, selection, displayAlsoIndividualKey);
    return shown.map((entry) => ({ entry, text: textOf(entry) }));
  }, [data, selection, isSingle, displayAlsoIndividualKey, labelAsPath]);
  const isEmpty = !selection.some((entry) => entry.label || entry.value);
  const Chevron = isOpen ? ChevronUp : ChevronDown;

  const input = (
    <TreeViewInputWrapper
      {...frame}
      data-testid={testid}
      role="group"
      aria-label={props.label}
      aria-disabled={!isUsable || undefined}
      onClick={() => condensed && isEmpty && !isReadOnly && hasItems && setIsOpen(true)}
      className={cn(
        condensed ? 'min-h-[var(--field-height,24px)]' : formFields,
        props.rhcStyling && plainBaseClasses.backgroundColorSoft,
        !isUsable && 'pointer-events-none opacity-50',
      )}
    >
      <PillArea
        ref={pillArea}
        className={cn(
          'px-1 py-[3px]',
          condensed && 'py-[calc((var(--field-height,24px)-22px)/2)]',
          props.overflowSelection && 'max-h-20',
        )}
        pills={pills.map(({ entry, text }) => (
          <SelectedItemPill
            key={entry.value}
            text={text}
            isPath={labelAsPath}
            testid={testid && `${testid}-pill`}
            remove={isReadOnly ? undefined : () => change(withoutLeavesOf(entry, selection))}
          />
        ))}
      >
        {!isUsable && <span className="px-1 text-muted">{props.emptyMessage ?? 'No data available'}</span>}
        {!condensed && !isReadOnly && searchField}
      </PillArea>
      {!isReadOnly && !props.isAlwaysOpen && (
        <button
          ref={button}
          type="button"
          disabled={!hasItems}
          // With a search field before it, whose arrow keys open the list, it is no stop of its own.
          {...(!condensed && besideField)}
          aria-label={isOpen ? 'Close the list' : 'Open the list'}
          aria-expanded={isOpen}
          onClick={(event) => {
            // The frame around it opens the list too.
            event.stopPropagation();
            if (!isOpen) setIsOpen(true);
            else if (!isSecondClick(event)) close();
          }}
          className="grid w-8 shrink-0 place-items-center text-muted hover:text-strong"
        >
          <Chevron aria-hidden className="size-3.5" />
        </button>
      )}
    </TreeViewInputWrapper>
  );

  if (standsInPage)
    return (
      <OutsideDetector callback={close}>
        <TreeViewWrapper
          onPointerDownCapture={() => setIsOpen(true)}
          onBlur={({ currentTarget, relatedTarget }) => currentTarget.contains(relatedTarget) || setIsOpen(false)}
        >
          {!props.onlyShowList && input}
          {dropDown}
        </TreeViewWrapper>
      </OutsideDetector>
    );
  return (
    <TreeViewWrapper>
      {input}
      <FloatingPopup
        open={isOpen && hasItems}
        floatingPositionRef={frame.ref}
        minWidthSameAsReference
        label={props.label ?? 'Items'}
        onClickOutside={close}
        list={{ height: 308, rows: states.size }}
        className={cn('py-0', !props.dropDownFitContent && 'w-(--anchor-width)')}
      >
        {dropDown}
      </FloatingPopup>
    </TreeViewWrapper>
  );
}
