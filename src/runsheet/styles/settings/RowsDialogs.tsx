/*
 * Turns a description of rows into a component that can stand as a setting, either in place or
 * behind a button that opens a dialog. The two dialogs differ in the form they edit. One works on
 * a copy and writes it back on Save, while the other edits the rows of the block's form directly,
 * so closing it undoes nothing.
 */
import { type ComponentType, useState } from 'react';
import { useForm } from 'react-hook-form';
import { BasicModal } from '../../../ui/dialog/BasicModal.tsx';
import { formFields } from '../../../ui/fieldLook.tsx';
import { ModalFormRHC } from '../../../ui/form/ModalFormRHC.tsx';
import { PlainButton } from '../../../ui/form/PlainButton.tsx';
import { RowList, type Rows } from './RowList.tsx';
import type { SettingProps } from './setting.ts';

/** A list that stands among the settings. */
export const rowList = <Row,>(rows: Rows<Row>): ComponentType<SettingProps> =>
  function RowListSetting(setting) {
    return (
      <>
        <h3 className="pb-1 font-semibold text-strong">{setting.label}</h3>
        <RowList {...setting} rows={rows as Rows} />
      </>
    );
  };

interface RowsDialogProps {
  setting: SettingProps;
  title: string;
  rows: Rows;
  onClose: () => void;
}

/** A button that opens a list in a dialog of its own. */
const behindButton = (Dialog: ComponentType<RowsDialogProps>) => {
  // Each call makes a new component type. It belongs outside of rendering, since React would
  // otherwise mount the button anew and lose whether its dialog is open.
  return <Row,>(title: string, rows: Rows<Row>): ComponentType<SettingProps> =>
    function RowsButton(setting) {
      const [isOpen, setOpen] = useState(false);
      return (
        <>
          <PlainButton skipBase className="w-fit" onClick={() => setOpen(true)}>
            {setting.label}
          </PlainButton>
          {isOpen && <Dialog setting={setting} title={title} rows={rows as Rows} onClose={() => setOpen(false)} />}
        </>
      );
    };
};

/** Its rows are edited on a copy, which "Save" writes back into the block's settings. */
export const savedRows = behindButton(({ setting, title, rows, onClose }) => {
  const { name, form: outer } = setting;
  // The copy sits under the same name as in the outer form, so `RowList` works with the same paths
  // in both. A list that is not there yet starts empty.
  const form = useForm({ mode: 'onTouched', defaultValues: { [name]: structuredClone(outer.getValues(name)) ?? [] } });
  // The callback runs when the rows are valid; with an error the dialog stays open and the outer
  // form is not touched.
  const save = form.handleSubmit((values) => {
    // `shouldDirty` is needed because the settings form returns the block it was given when it is
    // not dirty, and these rows would then be lost.
    outer.setValue(name, values[name], { shouldDirty: true });
    onClose();
  });
  return (
    <ModalFormRHC
      title={title}
      open
      onClose={onClose}
      isDirty={form.formState.isDirty}
      formDefaultProps={{ spacing: 'normal', size: 'normal' }}
      onSubmit={save}
      className="w-240"
    >
      <RowList {...setting} form={form} rows={rows} />
    </ModalFormRHC>
  );
});

/** Its rows are those of the block's settings themselves, and saved with them. */
export const openRows = behindButton(({ setting, title, rows, onClose }) => (
  <BasicModal title={title} open setOpen={onClose} customButtons modalWidth="w-[95vw] max-w-320">
    <div className={formFields}>
      <RowList {...setting} rows={rows} />
    </div>
  </BasicModal>
));
