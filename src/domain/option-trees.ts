interface Named {
  _id: string;
  name?: string | null;
}

/** What selects and trees offer. */
interface TreeOption {
  value: string;
  label: string;
  children?: TreeOption[];
}

export const leaf = ({ _id, name }: Named): TreeOption => ({ value: _id, label: name ?? '' });

/** Records with what is below them. A branch only opens: without anything in it, it would be an entry that means nothing. */
export const branches = <T extends Named>(records: readonly T[], childrenOf: (record: T) => TreeOption[]) =>
  records.flatMap((record): TreeOption[] => {
    const children = childrenOf(record);
    return children.length ? [{ ...leaf(record), children }] : [];
  });
