/*
 * Copies a saved KPI layout into a new record meant for reports. The button opens a dialog that
 * offers the visible KPI layouts, and submitting it sends the model, name and version of the
 * chosen one. The dialog closes itself once the write has succeeded.
 */
import { useState } from 'react';
import { useAddFlexLayoutConfigMutation } from '../api/generated/operations/AddFlexLayoutConfig.ts';
import { useWrite } from '../api/useWrite.ts';
import { Button } from '../ui/Button.tsx';
import { useDialog } from '../ui/dialog/useDialog.tsx';
import { ModalFormRHC } from '../ui/form/ModalFormRHC.tsx';
import { PlainCustomSelect } from '../ui/form/PlainCustomSelect.tsx';
import { FolderInput } from '../ui/icons.ts';
import { isVisible, layoutQueries, savedLayoutName, useSavedLayouts } from './saved-layouts.ts';

/** Reports begin with a layout of the KPI dashboard, which stays as it is. */
export function ImportKpiConfigButton() {
  const copying = useDialog((dialog) => <ImportKpiConfigModal {...dialog} />);
  return (
    <>
      <Button icon={FolderInput} toolTip="Import an existing KPI config" onClick={copying.open}>
        KPI Config
      </Button>
      {copying.dialog}
    </>
  );
}

function ImportKpiConfigModal({ open, setOpen }: { open: boolean; setOpen: (open: boolean) => void }) {
  const { data: layouts, isPending } = useSavedLayouts('KPI');
  // Holds the id and not the layout, so a refreshed list supplies the current record, and an id
  // that is gone from it falls back to the first.
  const [chosenID, choose] = useState<string | null>();
  const add = useWrite({
    useMutation: useAddFlexLayoutConfigMutation,
    failed: 'Unable to add plot configuration',
    refresh: layoutQueries,
  });
  // Empty while the list loads, which leaves `chosen` undefined and the confirm button disabled.
  const offered = (layouts ?? []).filter(isVisible);
  // The first one is there from the start, and counts as chosen.
  const chosen = offered.find(({ _id }) => _id === chosenID) ?? offered[0];
  return (
    <ModalFormRHC
      title="Import KPI Config"
      open={open}
      onClose={() => setOpen(false)}
      formDefaultProps={{ loading: add.isPending }}
      confirmButtonDisabled={!chosen}
      className="w-120"
      onSubmit={(event) => {
        // Keeps the browser from submitting the form itself, which would load the page anew.
        event.preventDefault();
        if (!chosen) return;
        const { model, name, version } = chosen;
        // Carries no `_id`, author or targets of the source. `||` also replaces empty texts: a
        // name of '' becomes 'Imported Config', and a version of '' becomes '1'.
        const record = {
          name: name || 'Imported Config',
          version: version || '1',
          model,
          intendedFor: 'REPORT',
        } as const;
        // After a failure the dialog stays open with its choice, and the empty handler keeps the
        // rejection from going unhandled.
        add({ record }).then(
          () => setOpen(false),
          () => {},
        );
      }}
    >
      <PlainCustomSelect
        select="single"
        label="Config ID"
        options={offered.map((layout) => ({ label: savedLayoutName(layout), value: layout._id }))}
        value={chosen?._id}
        onChoose={choose}
        loading={isPending}
        emptyMessage="No saved KPI layouts yet"
      />
    </ModalFormRHC>
  );
}
