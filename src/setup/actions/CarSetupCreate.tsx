/*
 * Shows a form that creates a car setup and, on request, adds it to the person's own setups. The
 * choice travels as the modal's `row`: `variables` joins it to the form's values, and the mutation
 * then sends its requests one after the other. That order is needed because the second step uses
 * the id that the first one returns.
 */
import { EnumCarSetupSetupSheetStyle } from '../../api/generated/enumerations/EnumCarSetupSetupSheetStyle.ts';
import { AddCarSetupDocument } from '../../api/generated/operations/AddCarSetup.ts';
import type { CreateOneCarSetupInput } from '../../api/generated/types.ts';
import { sendChange } from '../../api/sendChange.ts';
import { inSteps } from '../../api/useWrite.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { formModal } from '../../records/formModal.tsx';
import { withoutEmpty } from '../../records/write.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { NewSetupFormFields } from './NewSetupFormFields.tsx';
import { addOwnSetup, ownSetupQueries } from './ownSetups.ts';

/**
 * FLEX is taken out so that it can lead the list of options; the other styles follow in the order
 * of the enumeration.
 */
const { FLEX, ...models } = EnumCarSetupSetupSheetStyle;
const styles = [FLEX, ...Object.values(models)];

const fields = (
  <>
    <NewSetupFormFields />
    <InputFormField as="select" name="setupSheetStyle" label="Setup Sheet Style">
      <option value="" />
      {styles.map((style) => (
        <option key={style}>{style}</option>
      ))}
    </InputFormField>
  </>
);

interface NewSetup {
  record: CreateOneCarSetupInput;
  /** Whether it becomes one of the person's own. */
  isOwn: boolean;
}

const NewSetupModal = formModal({
  title: 'Add Car Setup',
  initialValues: { title: '', chassisSpecID: '', setupSheetStyle: '' as EnumCarSetupSetupSheetStyle },
  fields,
  useMutation: inSteps(async ({ record, isOwn }: NewSetup) => {
    const { addCarSetup } = await sendChange(AddCarSetupDocument, { record });
    // Without a returned record there is no id to add, so this step is left out.
    if (isOwn && addCarSetup?.record) await addOwnSetup(addCarSetup.record._id);
  }),
  // `engineerID` comes after the form's values, so the signed-in person's id would win over a
  // field of the same name.
  variables: (values, isOwn: boolean) => ({
    record: { ...withoutEmpty(values), engineerID: getUserID() },
    isOwn,
  }),
  done: 'Setup created',
  failed: 'Unable to create the setup',
  refresh: [...ownSetupQueries, 'GetDataOverviewCarSetupsInfiniteQuery'],
});

interface CarSetupCreateProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  /** The signed-in person, where the new setup becomes one of their own. */
  userInfo?: { id: string };
}

/**
 * Only the presence of `userInfo` counts. Its id isn't read here, and `addOwnSetup` is given
 * nothing but the setup's id.
 */
export const CarSetupCreate = ({ open, setOpen, userInfo }: CarSetupCreateProps) => (
  <NewSetupModal open={open} setOpen={setOpen} row={!!userInfo} />
);
