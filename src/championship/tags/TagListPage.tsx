/*
 * Builds the page that lists tags, with dialogs to add, edit and delete them. The list and the
 * dialogs are made by shared factories, which get the generated queries and mutations, the texts
 * and the form fields from here. Each dialog passes the same refresh names, so the list and the
 * single tag are covered after any of the changes.
 */
import { fetcher } from '../../api/fetcher.ts';
import { EnumTagType } from '../../api/generated/enumerations/EnumTagType.ts';
import { useAddTagMutation } from '../../api/generated/operations/AddTag.ts';
import { GetTagByIdDocument, useGetTagByIdQuery } from '../../api/generated/operations/GetTagById.ts';
import { useGetTagsForTagsPageQuery } from '../../api/generated/operations/GetTagsForTagsPage.ts';
import { useRemoveTagMutation } from '../../api/generated/operations/RemoveTag.ts';
import { useUpdateTagMutation } from '../../api/generated/operations/UpdateTag.ts';
import type { GetTagsForTagsPageQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { editModal } from '../../records/editModal.tsx';
import { formModal } from '../../records/formModal.tsx';
import { listPage } from '../../records/listPage.tsx';
import { withoutEmpty } from '../../records/write.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';

/**
 * A missing answer part gives an empty list, and null items are dropped before they reach the
 * rows.
 */
const itemsOf = ({ tags }: GetTagsForTagsPageQuery) => (tags?.items ?? []).filter(notNullish);
/**
 * Taken from the result of itemsOf, so a change to the query's fields shows up here as a type
 * error.
 */
type Tag = Pick<ReturnType<typeof itemsOf>[number], '_id' | 'label' | 'tagType'>;

const TagFormFields = () => (
  <>
    <InputFormField name="label" label="Tag name" />
    <InputFormField name="tagType" label="Tag type" as="select">
      <option value="" />
      {Object.values(EnumTagType).map((type) => (
        <option key={type}>{type}</option>
      ))}
    </InputFormField>
  </>
);

/**
 * These are operation names: the list of this page and the query for one tag that the edit dialog
 * uses.
 */
const refresh = ['GetTagsForTagsPage', 'GetTagByID'] as const;

/**
 * The type starts as an empty string to match the blank option of the select; the cast is needed
 * because that is no member of the enum.
 */
const CreateTagModal = formModal({
  title: 'Create a new tag',
  initialValues: { label: '', tagType: '' as EnumTagType },
  fields: <TagFormFields />,
  useMutation: useAddTagMutation,
  variables: (values) => ({ record: withoutEmpty(values) }),
  done: 'New tag created',
  failed: 'Unable to create tag',
  refresh,
});

const UpdateTagModal = editModal({
  title: 'Update tag',
  // The row of the list stands in until the query for the single tag has an answer, and also when
  // that answer holds no tag.
  useRecord: (tag: Tag) => useGetTagByIdQuery({ id: tag._id }).data?.tag ?? tag,
  // Asks the server directly with the fetcher instead of going through the query hook above.
  read: async ({ _id }) => (await fetcher(GetTagByIdDocument, { id: _id })()).tag,
  // The ID is kept out of the form values; variables takes it from the row and sends it beside the
  // record.
  values: ({ label, tagType }) => ({ label, tagType }),
  fields: <TagFormFields />,
  useMutation: useUpdateTagMutation,
  variables: (record, { _id }) => ({ id: _id, record }),
  done: 'Tag updated',
  failed: 'Unable to update tag',
  refresh,
});

const DeleteTagConfirmation = deleteConfirmation<Tag>({
  title: 'Delete Tag',
  button: 'Delete',
  // An empty label is replaced as well as a missing one, which ?? would not do.
  question: ({ label }) => `Are you sure you want to delete the tag: ${label || 'No label'}?`,
  useMutation: useRemoveTagMutation,
  done: 'Tag deleted',
  failed: 'Unable to delete tag',
  refresh,
});

export const TagListPage = listPage<Tag>({
  title: 'Tags',
  // The select step hands the page a plain array of tags rather than the nested answer.
  useRows: () => useGetTagsForTagsPageQuery(undefined, { select: itemsOf }),
  columns: [
    { field: 'label', flex: 1, filter: true },
    { field: 'tagType', flex: 1, filter: true },
  ],
  addText: 'Add new Tag',
  emptyText: 'No tags yet',
  AddModal: CreateTagModal,
  EditModal: UpdateTagModal,
  DeleteConfirmation: DeleteTagConfirmation,
});
