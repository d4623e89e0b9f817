/*
 * Shows the number and title of an issue, and above them, for one that exists, when and by whom it
 * was created along with its status.
 */
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { DisplayTime } from '../../ui/domain/DisplayTime.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { useIssueStatuses } from '../useIssueStatuses.ts';
import { AutoNumberButton } from './AutoNumberButton.tsx';
import { IssueStatusDot } from './IssueStatusDot.tsx';
import type { IssuePerson } from './useIssuePersons.ts';
import { useProposedNumber } from './useProposedNumber.ts';

interface IssueFormHeaderProps {
  creator?: IssuePerson;
  /** Of an issue that exists. */
  createdAt?: string | null;
  /**
   * Decides two things: a new issue has no creation line, and the cursor starts in its title.
   */
  isCreation: boolean;
}

export function IssueFormHeader({ creator, createdAt, isCreation }: IssueFormHeaderProps) {
  // Shown as a placeholder, which is no value: the field stays empty until one types a number or
  // presses the button beside it.
  const proposed = useProposedNumber();
  return (
    <>
      {!isCreation && <CreationLine creator={creator} createdAt={createdAt} />}
      <div className="grid gap-x-4 @2xl:grid-cols-[17rem_minmax(0,1fr)]">
        <div className="flex items-start gap-2">
          <InputFormField name="number" label="Issue Number" placeholder={proposed} />
          <span className="mt-5.5 shrink-0">
            <AutoNumberButton />
          </span>
        </div>
        <InputFormField name="description" label="Title" required autoFocus={isCreation} />
      </div>
    </>
  );
}

/**
 * A component of its own, so that a new issue doesn't watch the status field and a change of
 * status needn't redraw the inputs. Without a creator it shows the time alone.
 */
function CreationLine({ creator, createdAt }: Omit<IssueFormHeaderProps, 'isCreation'>) {
  // Read from the form, so the dot changes with the select, before anything is saved.
  const { value: statusID } = useStatefulField('userEnumIssueStatusID');
  const { statusByID } = useIssueStatuses();
  // The tooltip on the creator's name; a missing user name or address leaves out its line.
  const facts = (
    <>
      {creator?.username && <div>User: {creator.username}</div>}
      {creator?.email && <div>Email: {creator.email}</div>}
    </>
  );
  return (
    <p className="flex flex-wrap items-center gap-1 text-muted">
      created at <DisplayTime dateTime={createdAt} />
      {creator && (
        <>
          {' by '}
          <CustomTooltipWrapper contentElement={facts} className="font-medium text-text">
            {creator.name}
          </CustomTooltipWrapper>
        </>
      )}
      <IssueStatusDot status={statusByID.get(statusID)} />
    </p>
  );
}
