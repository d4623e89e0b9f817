import { useWatch } from 'react-hook-form';
import { queues, sessionTypes } from './named-records.ts';

/**
 * The options of a select over records that the form itself defines, by their names. A hook, so that the select is drawn
 * anew with them: left alone, it would show another name in the place of one that is gone.
 */
function useNameOptions({ list, member }: typeof queues, missing: string) {
  const records: (Record<string, string | null> | null)[] = useWatch({ name: list }) ?? [];
  return (
    <>
      <option value="" aria-label="None" />
      {records.length ? (
        records.map((record, index) => <option key={index}>{record?.[member] ?? ''}</option>)
      ) : (
        <option disabled value="-" className="text-muted italic">
          {missing}
        </option>
      )}
    </>
  );
}

export const useSessionTypeOptions = () => useNameOptions(sessionTypes, 'Please define a session type');
export const useQueueOptions = () => useNameOptions(queues, 'Please define a queue');
