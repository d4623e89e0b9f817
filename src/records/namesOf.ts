/** The names of a list of records, which may have gaps. */
export const namesOf = (records?: readonly ({ name?: string | null } | null)[] | null) =>
  (records ?? []).flatMap((record) => (record ? [record.name || 'Without a name'] : []));
