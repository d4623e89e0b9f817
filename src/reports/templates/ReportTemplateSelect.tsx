/*
 * Lists the templates and loads the chosen one, asking first if there are unsaved changes. With a
 * dirty state the choice is held back until the user confirms that the changes may go; otherwise
 * it is loaded straight away.
 */
import { useMemo, useState } from 'react';
import { sortByName } from '../../domain/sorting.ts';
import { cn } from '../../ui/cn.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import type { ReportTemplateState } from '../state/useReportTemplateState.ts';

/** Chooses the template of the report, or none. */
export function ReportTemplateSelect({ state }: { state: ReportTemplateState }) {
  const { isDirty, loadTemplate, reloadCurrentTemplate, selectedTemplateId, templates } = state;
  // Undefined means that nothing is waiting. An empty string is a real choice, namely no template,
  // so the dialog compares with undefined and doesn't test for truth.
  const [held, setHeld] = useState<string>();
  // Unnamed templates get their label before sorting, so they are placed by the text that is
  // shown. The sort works on the array that map has made, not on the list in the state.
  const options = useMemo(
    () => [
      { label: '-- No Template --', value: '' },
      ...(templates ?? [])
        .map(({ _id, name }) => ({ name: name || 'Unnamed Template', value: _id }))
        .sort(sortByName)
        .map(({ name, value }) => ({ label: name, value })),
    ],
    [templates],
  );
  // Choosing the template that is already selected reloads it, which is a way to drop changes.
  const load = (id: string) => (id === selectedTemplateId ? reloadCurrentTemplate() : loadTemplate(id));
  return (
    <>
      <PlainCustomSelect
        select="single"
        label="Report template"
        labelPosition="before"
        className="w-76 shrink-0"
        labelClassName="w-26"
        options={options}
        value={selectedTemplateId}
        onChoose={(id) => (isDirty ? setHeld(id ?? '') : load(id ?? ''))}
        loading={!templates}
        valuesNotInOptions="show-value-as-label"
      />
      {/* Keeps its place, so that nothing moves away from under the pointer. */}
      <div className={cn('shrink-0', !isDirty && 'invisible')}>
        <WarningMessage level="yellow" condensed="px-2 py-0.5" classNames="mx-0" text="Unsaved changes" isFixed />
      </div>
      <ModalConfirm
        title="Unsaved Changes"
        open={held !== undefined}
        setOpen={() => setHeld(undefined)}
        confirmButtonLabel="Discard Changes"
        onConfirm={() => {
          // Closes the dialog first. The next line can still read held, as the state setter
          // doesn't change the value in this render.
          setHeld(undefined);
          load(held ?? '');
        }}
      >
        <p>You have unsaved changes to the current template configuration.</p>
        <p>If you switch templates now, your changes will be lost. Do you want to discard your changes and continue?</p>
      </ModalConfirm>
    </>
  );
}
