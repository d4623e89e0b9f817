/*
 * Shows the issues linked to this one and edits the list of their ids, which is a field of the
 * surrounding form. The ids drive a query for the table rows. Linking and unlinking each go
 * through a dialog and write a new id list to the field, from which query and table then follow.
 * An issue without an id gets a hint in place of all this.
 */
import { useState } from 'react';
import { useGetIssuesForIssueManagerPageQuery } from '../../api/generated/operations/GetIssuesForIssueManagerPage.ts';
import type { IssuesForIssueManagerPageVars } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { sortByIssueNumber } from '../../domain/sorting.ts';
import { Section } from '../../records/Section.tsx';
import { Button, IconButton } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { ArrowRight, CirclePlus, X } from '../../ui/icons.ts';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useOpenIssue } from '../useOpenIssue.ts';
import { LinkIssueDialog } from './LinkIssueDialog.tsx';

/**
 * The labels stand in the same order as the six cells of each row below; a column added or moved
 * here has to be added or moved there too.
 */
const columns = ['Number', 'Title', 'Priority', 'Created By', 'Assignees', 'Open / Unlink'].map((label) => ({ label }));

/** Other issues that have to do with this one. They are kept with the form. */
export function LinkedIssuesSection({ issueID }: { issueID?: string }) {
  const { value, onChange } = useStatefulField('linkedIssueIDs');
  const ids: string[] = (value ?? []).filter(notNullish);
  // The page is as large as the id list, so that no linked issue is cut off by a smaller page.
  // With no ids perPage would be 0, and the query is disabled instead.
  const { data } = useGetIssuesForIssueManagerPageQuery(
    { perPage: ids.length, filter: { _operators: { _id: { in: ids } } } },
    { enabled: ids.length > 0 },
  );
  // Whatever rows the query holds, only those whose id is still in the form are shown, so an
  // unlinked issue leaves the table without waiting for a new answer.
  const linked = ids.length
    ? (data?.issues?.items ?? []).filter(notNullish).filter(({ _id }) => ids.includes(_id))
    : [];
  const openIssue = useOpenIssue();
  // The issue that waits for confirmation. Setting it opens the unlink dialog, and undefined
  // closes it.
  const [unlinked, setUnlinked] = useState<IssuesForIssueManagerPageVars>();
  // The issue itself is excluded along with those already linked. An added id that is in the list
  // is taken out before it is appended, so it does not appear twice: a, b with b, c added gives a,
  // b, c.
  const linking = useDialog((dialog) => (
    <LinkIssueDialog
      {...dialog}
      excluded={[issueID ?? '', ...ids]}
      link={(added) => onChange([...ids.filter((id) => !added.includes(id)), ...added])}
    />
  ));

  // This return has to stay below the hooks: React needs them in the same number and order when
  // the issue gets its id and the section goes on to the table.
  if (!issueID)
    return (
      <Section title="Linked Issues">
        <WarningMessage
          level="neutral"
          condensed
          isFixed
          text="Please save the issue before you can link other issues"
        />
      </Section>
    );
  return (
    <Section title="Linked Issues">
      <Button
        condensed
        icon={CirclePlus}
        toolTip="Click to link a new issue"
        className="self-start"
        onClick={linking.open}
      >
        Link an issue
      </Button>
      {linked.length > 0 && (
        <GridStyledTable
          headerItems={columns}
          rowKeys={linked.map(({ _id }) => _id)}
          rowItems={linked.toSorted(sortByIssueNumber).map((issue) => [
            { value: issue.number },
            { value: issue.description },
            { value: issue.priority, cellStyle: 'whitespace-nowrap' },
            { value: issue.createdBy?.name },
            { value: issue.assignees?.map((person) => person?.name).join(', ') },
            {
              value: (
                <span className="flex">
                  <IconButton
                    icon={ArrowRight}
                    label={`Open ${issue.description}`}
                    toolTip="Open linked issue. Hold Ctrl to open in new tab"
                    onClick={(event) => openIssue(issue._id, event)}
                  />
                  <IconButton
                    icon={X}
                    label={`Unlink ${issue.description}`}
                    toolTip="Unlink this issue"
                    onClick={() => setUnlinked(issue)}
                  />
                </span>
              ),
            },
          ])}
        />
      )}
      {linking.dialog}
      <UnlinkIssueDialog
        issue={unlinked}
        close={() => setUnlinked(undefined)}
        unlink={(unlinkedID) => onChange(ids.filter((id) => id !== unlinkedID))}
      />
    </Section>
  );
}

interface UnlinkIssueDialogProps {
  issue?: Pick<IssuesForIssueManagerPageVars, '_id' | 'description'>;
  close: () => void;
  unlink: (id: string) => void;
}

/**
 * The dialog is mounted only while there is an issue, so open can be constant. As close takes no
 * argument, a call of setOpen ends in closing, whatever value it passes.
 */
const UnlinkIssueDialog = ({ issue, close, unlink }: UnlinkIssueDialogProps) =>
  issue && (
    <ModalConfirm
      open
      setOpen={close}
      confirmButtonLabel="Unlink Issue"
      onConfirm={() => {
        unlink(issue._id);
        close();
      }}
    >
      Are you sure you want to unlink the issue: {issue.description}?
    </ModalConfirm>
  );
