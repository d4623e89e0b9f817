/*
 * Lets the tags of an issue be chosen in a tree, and new ones be created from a dialog beside it.
 * The query's answer is narrowed to pairs of value and label for the tree, while the form field
 * `tagIDs` holds plain ids. Each change in the tree goes back to the form as ids, sorted by their
 * labels.
 */
import { useMemo } from 'react';
import { useGetTagsForIssuePageQuery } from '../../api/generated/operations/GetTagsForIssuePage.ts';
import type { GetTagsForIssuePageQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { IconButton } from '../../ui/Button.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import { FieldLabel } from '../../ui/fieldLook.tsx';
import { TreeView } from '../../ui/form/TreeView.tsx';
import type { SelectedEntry } from '../../ui/form/treeViewSelection.ts';
import { Plus } from '../../ui/icons.ts';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { CreateIssueTagDialog } from './CreateIssueTagDialog.tsx';

const optionsOf = ({ tags }: GetTagsForIssuePageQuery) =>
  (tags?.items ?? []).filter(notNullish).map(({ _id, label }) => ({ value: _id, label: label ?? '' }));
/**
 * One array for all renders, so that the fallback doesn't look like a new list each time while
 * there is no data.
 */
const noTags: SelectedEntry[] = [];

export const useIssueTags = () => useGetTagsForIssuePageQuery(undefined, { select: optionsOf }).data ?? noTags;

/** Tags are kept by their labels in the order of the alphabet. */
export function inOrderOfLabels(chosen: readonly SelectedEntry[], tags: readonly SelectedEntry[]): string[] {
  const labels = new Map(tags.map(({ value, label }) => [value, label]));
  // The label is looked up by id, as a chosen entry may carry its id in place of a label. An id
  // that is not among the tags counts as '' and sorts first.
  const labelOf = ({ value }: SelectedEntry) => labels.get(value) ?? '';
  return chosen.toSorted((a, b) => labelOf(a).localeCompare(labelOf(b))).map(({ value }) => value);
}

export function IssueTagsField() {
  const tags = useIssueTags();
  const { value, onChange } = useStatefulField('tagIDs');
  // The form knows ids alone, so the id fills in for the label as well.
  const chosen = useMemo(() => ((value ?? []) as string[]).map((id) => ({ value: id, label: id })), [value]);
  const adding = useDialog((dialog) => <CreateIssueTagDialog {...dialog} />);
  return (
    <div className="min-w-0">
      <div className="flex items-center gap-1">
        <FieldLabel>Tags</FieldLabel>
        <IconButton small icon={Plus} label="Click to create a new tag" isBesideField onClick={adding.open} />
      </div>
      <TreeView label="Tags" data={tags} value={chosen} onChange={(next) => onChange(inOrderOfLabels(next, tags))} />
      {adding.dialog}
    </div>
  );
}
