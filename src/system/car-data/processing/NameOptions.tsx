import { useWatch } from 'react-hook-form';

type NameOptionsProps = {
  /** Where the records stand in the form around. */
  list: string;
  /** The member that holds their name. */
  member: string;
  /** What is said while there is none. */
  missing: string;
};

/** The options of a select over records that the form itself defines, by their names. */
export function NameOptions({ list, member, missing }: NameOptionsProps) {
  const records: Record<string, string | null>[] = useWatch({ name: list }) ?? [];
  return (
    <>
      <option value="" aria-label="None" />
      {records.length ? (
        records.map((record, index) => <option key={index}>{record[member] ?? ''}</option>)
      ) : (
        <option disabled value="-" className="text-muted italic">
          {missing}
        </option>
      )}
    </>
  );
}

const processing = 'PostProcessingConfig';

export const SessionTypeOptions = () => (
  <NameOptions
    list={`${processing}.SessionTypesConfiguration.SessionTypes`}
    member="name"
    missing="Please define a session type"
  />
);

export const QueueOptions = () => (
  <NameOptions list={`${processing}.QueueManagerConfiguration.Queues`} member="Name" missing="Please define a queue" />
);
