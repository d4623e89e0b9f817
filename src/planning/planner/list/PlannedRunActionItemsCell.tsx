/*
 * Shows the action items before and after a run, as selects when the row is open and as one line
 * of text each when it isn't. Both views read the items through one hook that drops unusable
 * entries. A choice in a select is translated from ids back into items and saved to the run under
 * the field it came from.
 */
import { memo, useMemo } from 'react';
import { notNullish } from '../../../domain/guards.ts';
import { cn } from '../../../ui/cn.ts';
import { PlainCustomSelect } from '../../../ui/form/PlainCustomSelect.tsx';
import { useIsEditable, usePlannedRun, useRunPlannerContext } from '../RunPlannerContext.tsx';
import { useSaveRun } from '../run/useSaveRun.ts';

/**
 * These names are used both to read the list from the run and as the key under which it is saved,
 * so they have to match the run's own fields.
 */
type Field = 'actionItemsPreRun' | 'actionItemsPostRun';
/**
 * The order counts: the entry at index 0 is drawn first and gets the dividing line in the closed
 * view.
 */
const fields: [name: Field, label: string][] = [
  ['actionItemsPreRun', 'Pre run actions'],
  ['actionItemsPostRun', 'Post run actions'],
];

const NO_OPTIONS = 'No options. Please add Run Planner Action Items in the Admin => UserEnum section.';

/** What there is to do before and after the run. */
export const PlannedRunActionItemsCell = memo(({ runID, isOpen }: { runID: string; isOpen: boolean }) => (
  <div className="flex min-w-0 flex-col gap-1">
    {fields.map(([name, label], index) =>
      isOpen ? (
        <ActionItemsSelect key={name} runID={runID} name={name} label={label} />
      ) : (
        <ActionItemsSummary key={name} runID={runID} name={name} isFirst={!index} />
      ),
    )}
  </div>
));

interface ActionItemsProps {
  runID: string;
  name: Field;
}

const useActionItems = (runID: string, name: Field) => {
  // Inside this callback name is the field to read; in the mapping below, the same word means the
  // name of an item.
  const items = usePlannedRun(runID, (run) => run[name]);
  // Items without an _id are dropped, since choosing and saving go by id, and a missing name
  // becomes an empty text. The result stays the same array until the run's items change, which the
  // memos in the select build on.
  return useMemo(
    () => (items ?? []).filter(notNullish).flatMap(({ _id, name }) => (_id ? { _id, name: name ?? '' } : [])),
    [items],
  );
};

/** What the run holds is on offer, even if nobody offers it any more. */
function ActionItemsSelect({ runID, name, label }: ActionItemsProps & { label: string }) {
  const chosen = useActionItems(runID, name);
  const offered = useRunPlannerContext(({ preAndPostRunActionItems }) => preAndPostRunActionItems);
  const items = useMemo(() => {
    // With a and b on offer and b and c chosen, the list becomes [a, b, c]. Without c in it, the
    // next choice would lose c, because ids are looked up in this list before saving.
    const missing = chosen.filter((item) => offered.every(({ _id }) => _id !== item._id));
    return [...offered, ...missing];
  }, [offered, chosen]);
  const options = useMemo(() => items.map(({ _id, name }) => ({ label: name, value: _id })), [items]);
  const values = useMemo(() => chosen.map(({ _id }) => _id), [chosen]);
  const isEditable = useIsEditable();
  const save = useSaveRun(runID);
  return (
    <PlainCustomSelect<string>
      select="multiple"
      multipleBadgesLayout="multi-line"
      size="sm"
      spacing="tight"
      label={label}
      disabled={!isEditable}
      toolTipText={items.map(({ name }) => name).join(', ') || NO_OPTIONS}
      options={options}
      value={values}
      onChoose={(ids) => {
        // Turns ids back into items in the order of the ids. One that isn't found yields an empty
        // array, which flatMap removes.
        const chosen = ids.flatMap((id) => items.find(({ _id }) => _id === id) ?? []);
        // Sends only this one field, with the full new list in place of the old. Clearing the
        // select sends an empty list and an empty text.
        save({ [name]: chosen }, { label, text: chosen.map(({ name }) => name).join(', ') });
      }}
    />
  );
}

function ActionItemsSummary({ runID, name, isFirst }: ActionItemsProps & { isFirst: boolean }) {
  // Without items this is an empty text. The span then has no content, so it is hidden in narrow
  // containers, and the first one gets no dividing line.
  const text = useActionItems(runID, name)
    .map(({ name }) => name)
    .join(', ');
  return (
    <span
      title={text}
      className={cn(
        'block h-5 max-w-35 truncate @max-[36rem]:max-w-none @max-[36rem]:empty:hidden',
        isFirst && text && 'border-b border-line-soft',
      )}
    >
      {text}
    </span>
  );
}
