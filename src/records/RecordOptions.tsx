type Named = { _id: string; name?: string | null };

/** The options of a select over records, after an empty one. */
export const RecordOptions = ({ records }: { records?: readonly (Named | null)[] | null }) => (
  <>
    <option value="">{'\u00a0'}</option>
    {records?.map(
      (record) =>
        record && (
          <option key={record._id} value={record._id}>
            {record.name}
          </option>
        ),
    )}
  </>
);
