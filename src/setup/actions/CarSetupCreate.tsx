import { useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { EnumCarSetupSetupSheetStyle } from '../../api/generated/enumerations/EnumCarSetupSetupSheetStyle.ts';
import { AddCarSetupDocument } from '../../api/generated/operations/AddCarSetup.ts';
import { useGetChassisSpecsForCarSetupCreateModalQuery } from '../../api/generated/operations/GetChassisSpecsForCarSetupCreateModal.ts';
import type { CreateOneCarSetupInput, GetChassisSpecsForCarSetupCreateModalQuery } from '../../api/generated/types.ts';
import { inSteps } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';
import { sortByName } from '../../domain/sorting.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { config_default } from '../../frame/base/settings.ts';
import { formModal } from '../../records/formModal.tsx';
import { withoutEmpty } from '../../records/write.ts';
import { InputFormField } from '../../ui/older-form/InputFormField.tsx';
import { useLegacyField } from '../../ui/older-form/LegacyForm.tsx';
import { StyledSelect } from '../../ui/older-form/StyledSelect.tsx';
import { addOwnSetup, ownSetupQueries } from './ownSetups.ts';

const itemsOf = ({ specifications }: GetChassisSpecsForCarSetupCreateModalQuery) =>
  (specifications?.items ?? [])
    .filter(notNullish)
    .filter((spec) => '_id' in spec)
    .sort(sortByName);
type Iteration = NonNullable<NonNullable<ReturnType<typeof itemsOf>[number]['iterations']>[number]>;

const releaseOf = ({ releaseDate }: Iteration) => Date.parse(releaseDate ?? '') || 0;

/** What is still being worked on, then the newest release. */
export const newestFirst = (iterations: readonly (Iteration | null)[]) =>
  iterations
    .filter(notNullish)
    .sort((a, b) => Number(a.released ?? false) - Number(b.released ?? false) || releaseOf(b) - releaseOf(a));

function versionText({ releaseDate, version }: Iteration) {
  const locale = config_default.get('timezone.timeLocale') || 'de-DE';
  const time = releaseDate ? new Date(releaseDate).toLocaleString(locale, { hourCycle: 'h23' }) : 'Unreleased';
  return `Released: ${time} - Version ${version ?? ''}`;
}

const { FLEX, ...models } = EnumCarSetupSetupSheetStyle;
const styles = [FLEX, ...Object.values(models)];

function CarSetupFields() {
  const { data: specs = [] } = useGetChassisSpecsForCarSetupCreateModalQuery(undefined, { select: itemsOf });
  const [specID, setSpecID] = useState('');
  const version = useLegacyField('chassisSpecID');
  const iterations = specs.find(({ _id }) => _id === specID)?.iterations ?? [];
  return (
    <>
      <InputFormField name="title" label="Title" required autoFocus />
      <StyledSelect
        label="Chassis Spec"
        value={specID}
        onChange={({ target }) => {
          setSpecID(target.value);
          version.onChange('');
        }}
      >
        <option value="">{'\u00a0'}</option>
        {specs.map(({ _id, name }) => (
          <option key={_id} value={_id}>
            {name}
          </option>
        ))}
      </StyledSelect>
      <InputFormField as="select" name="chassisSpecID" label="Version" required>
        <option value="" />
        {newestFirst(iterations).map((iteration) => (
          <option key={iteration._id} value={iteration._id}>
            {versionText(iteration)}
          </option>
        ))}
      </InputFormField>
      <InputFormField as="select" name="setupSheetStyle" label="Setup Sheet Style">
        <option value="" />
        {styles.map((style) => (
          <option key={style}>{style}</option>
        ))}
      </InputFormField>
    </>
  );
}

interface NewSetup {
  record: CreateOneCarSetupInput;
  /** Whether it becomes one of the person's own. */
  isOwn: boolean;
}

const NewSetupModal = formModal({
  title: 'Add Car Setup',
  initialValues: { title: '', chassisSpecID: '', setupSheetStyle: '' as EnumCarSetupSetupSheetStyle },
  fields: <CarSetupFields />,
  useMutation: inSteps(async ({ record, isOwn }: NewSetup) => {
    const { addCarSetup } = await fetcher(AddCarSetupDocument, { record })();
    if (isOwn && addCarSetup?.record) await addOwnSetup(addCarSetup.record._id);
  }),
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

export const CarSetupCreate = ({ open, setOpen, userInfo }: CarSetupCreateProps) => (
  <NewSetupModal open={open} setOpen={setOpen} row={!!userInfo} />
);
