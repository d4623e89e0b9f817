/*
 * Describes the page that edits one manufacturer by its id. One query serves twice, as a hook for
 * the record on show and as a plain request in `read`, and both unwrap the answer to the bare
 * manufacturer so that they agree in shape.
 */
import { fetcher } from '../../api/fetcher.ts';
import {
  GetManufacturerByIdDocument,
  useGetManufacturerByIdQuery,
} from '../../api/generated/operations/GetManufacturerById.ts';
import { useUpdateManufacturerMutation } from '../../api/generated/operations/UpdateManufacturer.ts';
import { editPage } from '../../records/editPage.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';

/**
 * `refresh` names the list's query too, since the list shows the name that is edited here.
 */
export const ManufacturerEditPage = editPage({
  title: 'Edit manufacturer',
  missing: 'Manufacturer not found.',
  useRecord: (id) => useGetManufacturerByIdQuery({ id }, { select: ({ manufacturer }) => manufacturer }),
  read: async (id) => (await fetcher(GetManufacturerByIdDocument, { id })()).manufacturer,
  fields: <InputFormField name="name" label="Name" required />,
  useMutation: useUpdateManufacturerMutation,
  variables: (record, id) => ({ id, record }),
  done: 'Manufacturer updated',
  failed: 'Unable to update manufacturer',
  refresh: ['GetAllManufacturers', 'GetManufacturerById'],
});
