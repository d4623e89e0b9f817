/*
 * Filters by parts, through a panel with three trees that depend on each other from top to bottom.
 * Chosen chassis specifications narrow the custom ones, and both together give the specification
 * ids for which parts are fetched. The specifications live in a store of their own, whereas the
 * chosen parts belong to the caller. Once a new offer of parts has arrived, chosen parts that are
 * not in it are removed from the caller's selection.
 */
import { useEffect, useEffectEvent, useMemo, useState } from 'react';
import { useGetPartsFilteredBySpecificationsQuery } from '../../api/generated/operations/GetPartsFilteredBySpecifications.ts';
import type {
  GetFilterInfosForIssueManagerPageQuery,
  GetPartsFilteredBySpecificationsQuery,
} from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { sortByLabel } from '../../domain/sorting.ts';
import { isSecondClick } from '../../ui/doubleClick.ts';
import { FloatingPopup } from '../../ui/FloatingPopup.tsx';
import { TreeView, type TreeViewProps } from '../../ui/form/TreeView.tsx';
import { PillArea, SelectedItemPill, TreeViewInputWrapper } from '../../ui/form/TreeViewParts.tsx';
import type { SelectedEntry } from '../../ui/form/treeViewSelection.ts';
import { usePillFrame } from '../../ui/form/useSteadyFrame.ts';
import { ChevronDown, ChevronUp } from '../../ui/icons.ts';
import { Labelled } from '../../ui/Labelled.tsx';
import { chassisSpecOffer, customSpecOffer, partSpecIDs } from './filter-offers.ts';
import { useIssueSpecSelectionStore } from './stores.ts';

interface IssuePartsFilterProps {
  infos: GetFilterInfosForIssueManagerPageQuery;
  parts: SelectedEntry[];
  /**
   * Takes the whole new selection, not the part that was added or removed.
   */
  setParts: (parts: SelectedEntry[]) => void;
}

/**
 * Defined outside the component so that it stays the same function on each render; the query can
 * then reuse its result, and the effect below does not run for an unchanged offer. The sort works
 * on the new array from map, not on the cached answer.
 */
const partsOf = ({ parts }: GetPartsFilteredBySpecificationsQuery) =>
  (parts?.items ?? [])
    .filter(notNullish)
    .map(({ _id, reference }) => ({ value: _id, label: reference ?? '' }))
    .sort(sortByLabel);

/** There are too many parts to offer them all: one chooses their specifications first. */
export function IssuePartsFilter({ infos, parts, setParts }: IssuePartsFilterProps) {
  const [isOpen, setOpen] = useState(false);
  const { frame, pillArea } = usePillFrame(isOpen, parts.length);
  const { selectedSpecIds, setChassisSpecs, setCustomSpecs, getCombinedSpecIds } = useIssueSpecSelectionStore();
  const { chassisSpecIds, customSpecIds } = selectedSpecIds;
  const offers = useMemo(
    () => ({ chassis: chassisSpecOffer(infos), custom: customSpecOffer(infos, chassisSpecIds) }),
    [infos, chassisSpecIds],
  );
  // A chosen chassis specification is replaced by its root id, so parts of its other versions are
  // found too. The custom offers carry root ids already.
  const specificationIDs = partSpecIDs(infos, getCombinedSpecIds());
  // The query also runs for an empty list of ids. Its answer is then the offer against which the
  // chosen parts are checked.
  const { data, isFetching } = useGetPartsFilteredBySpecificationsQuery({ specificationIDs }, { select: partsOf });
  // Used only when specifications are chosen; otherwise the tree asks for these first.
  const whyNone = isFetching ? 'Loading...' : 'No parts of these specifications';
  // An effect event sees the current parts and setParts without being a dependency, so changing
  // the selection does not start the effect again. With A and B chosen and B and C on offer, only
  // B stays. If none is missing, setParts is not called.
  const dropMissing = useEffectEvent((offer: SelectedEntry[]) => {
    const offered = parts.filter((part) => offer.some(({ value }) => value === part.value));
    if (offered.length < parts.length) setParts(offered);
  });
  // During a fetch the data may still be an earlier answer, so the check waits for the end. A
  // query that failed without data leaves the selection alone.
  useEffect(() => {
    if (data && !isFetching) dropMissing(data);
  }, [data, isFetching]);

  const Chevron = isOpen ? ChevronUp : ChevronDown;
  const tree = (label: string, props: Omit<TreeViewProps, 'label'>) => (
    <div>
      <div className="pb-1 text-xs text-muted">{label}</div>
      <TreeView condensed label={label} {...props} />
    </div>
  );
  return (
    <Labelled label="Parts">
      <TreeViewInputWrapper
        {...frame}
        role="group"
        aria-label="Parts"
        className="min-h-6"
        onClick={() => setOpen(true)}
      >
        <PillArea
          ref={pillArea}
          className="max-h-20 px-1 py-px"
          pills={parts.map((part) => (
            <SelectedItemPill
              key={part.value}
              text={part.label}
              remove={() => setParts(parts.filter(({ value }) => value !== part.value))}
            />
          ))}
        />
        <button
          type="button"
          aria-label="Choose parts"
          aria-expanded={isOpen}
          onClick={(event) => {
            // The frame around it opens the panel too.
            event.stopPropagation();
            // The second click of a double click is ignored, or it would at once undo what the
            // first one did.
            if (!isSecondClick(event)) setOpen(!isOpen);
          }}
          className="grid w-8 shrink-0 place-items-center text-muted hover:text-strong"
        >
          <Chevron aria-hidden className="size-3.5" />
        </button>
      </TreeViewInputWrapper>
      <FloatingPopup
        open={isOpen}
        floatingPositionRef={frame.ref}
        label="Parts"
        className="w-80 p-3"
        onClickOutside={() => setOpen(false)}
      >
        <div className="flex flex-col gap-3">
          {tree('Chassis Specifications', { data: offers.chassis, value: chassisSpecIds, onChange: setChassisSpecs })}
          {tree('Custom Specifications', { data: offers.custom, value: customSpecIds, onChange: setCustomSpecs })}
          {tree('Parts', {
            data: data ?? [],
            value: parts,
            onChange: setParts,
            emptyMessage: specificationIDs.length ? whyNone : 'Select specifications first',
          })}
        </div>
      </FloatingPopup>
    </Labelled>
  );
}
