/*
 * Lists facts about the run whose id the surrounding form holds, and follows that field when it
 * changes. Without an id it shows a hint; with an id but no run it leaves the wording to
 * DataState; with a run it walks through a table of labels and readers and prints those that have
 * a value.
 */
import { useGetRunSheetByIdForIssueManagerQuery } from '../../api/generated/operations/GetRunSheetByIdForIssueManager.ts';
import type { GetRunSheetByIdForIssueManagerQuery } from '../../api/generated/types.ts';
import { Section } from '../../records/Section.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';

type Run = NonNullable<GetRunSheetByIdForIssueManagerQuery['runSheet']>;

/**
 * The order here is the order on screen. Each label is also a React key, so it must stay unique.
 * The readers step through missing links with ?., so a run without a setup gives undefined for its
 * chassis instead of throwing.
 */
const facts: [label: string, read: (run: Run) => string | null | undefined][] = [
  ['Chassis', ({ setup }) => setup?.chassis?.reference],
  ['Chassis Assembly', ({ chassisAssembly }) => chassisAssembly?.name],
  ['Chassis Spec', ({ setup }) => setup?.chassisSpec?.name],
  ['Setup', ({ setup }) => setup?.title],
  ['Engineer', ({ engineer }) => engineer?.name],
  ['Driver', ({ driver }) => driver?.name],
  ['Contestant Start Number', ({ contestant }) => contestant?.startNumber],
  ['Run Info', ({ info }) => info],
  ['Engineer Comments', ({ engineerComments }) => engineerComments],
  ['Driver Comments', ({ driverComments }) => driverComments],
  ['Problem Comments', ({ problemComments }) => problemComments],
];

/** The run that the issue is about. */
export function IssueRunInformation() {
  const { value: id } = useStatefulField('runSheetID');
  // Data stays undefined until an answer comes, while an answer without a run gives null, so
  // DataState can tell the two apart.
  const { data: run, isError } = useGetRunSheetByIdForIssueManagerQuery(
    { id: id ?? '' },
    { enabled: !!id, select: ({ runSheet }) => runSheet },
  );
  return (
    <Section title="Run information">
      {!id && <p className="text-muted">Please assign a run before you can see details about the car setup</p>}
      {id && !run && <DataState data={run} isError={isError} missing="This run does not exist any more." />}
      {id && run && (
        <dl className="grid gap-x-6 gap-y-0.5 @3xl:grid-cols-2">
          {facts.map(([label, read]) => {
            // Null, undefined and an empty text are falsy and React draws nothing for them, so the
            // label goes away with its value.
            const value = read(run);
            return (
              value && (
                <div key={label} className="min-w-0 wrap-anywhere whitespace-pre-line">
                  <dt className="inline text-muted">{label}: </dt>
                  <dd className="inline">{value}</dd>
                </div>
              )
            );
          })}
        </dl>
      )}
    </Section>
  );
}
