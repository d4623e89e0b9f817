/*
 * Gives the shared merged write what is particular to a part: how to read its current state, which
 * mutation stores it, the messages and the queries to refresh.
 */
import { fetcher } from '../../api/fetcher.ts';
import { GetPartByIdForPartEditPageDocument } from '../../api/generated/operations/GetPartByIdForPartEditPage.ts';
import { useUpdatePartMutation } from '../../api/generated/operations/UpdatePart.ts';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { partQueries, partToFormValues } from './part-record.ts';

/** Saves what was edited of a part, on its page and in its dialog. */
export const useSavePart = ({ _id: id, reference }: { _id: string; reference: string | null }) =>
  useMergedWrite({
    // Fetches from the server directly, not through a query hook, and returns the part in the
    // shape of the form's values.
    read: async () => {
      const { part } = await fetcher(GetPartByIdForPartEditPageDocument, { id })();
      return part && partToFormValues(part);
    },
    useMutation: useUpdatePartMutation,
    variables: (record) => ({ id, record }),
    done: 'Part updated',
    failed: 'Could not update the part',
    log: `Updating part "${reference ?? ''}" failed`,
    refresh: partQueries,
  });
