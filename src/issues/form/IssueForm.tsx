/*
 * Puts the sections of the issue form in order and hands them the choices and persons they share,
 * which are loaded here once. The values themselves go through the form around it. Being memoised,
 * it isn't redrawn by its parent while the issue is the same, for example when the first letter of
 * a comment is written.
 */
import { memo } from 'react';
import type { Issue } from '../issue.ts';
import { IssueJobsSection } from '../links/IssueJobsSection.tsx';
import { IssuePartSection } from '../links/IssuePartSection.tsx';
import { IssueRunInformation } from '../links/IssueRunInformation.tsx';
import { LinkedIssuesSection } from '../links/LinkedIssuesSection.tsx';
import { IssueDetailsSection } from './IssueDetailsSection.tsx';
import { IssueEventSelection } from './IssueEventSelection.tsx';
import { IssueFormHeader } from './IssueFormHeader.tsx';
import { IssueResolutionSection } from './IssueResolutionSection.tsx';
import { useIssueChoices } from './useIssueChoices.ts';
import { useIssuePersons } from './useIssuePersons.ts';

/** `issue` is what is stored already; a new one has none. */
export const IssueForm = memo(function IssueForm({ issue }: { issue?: Issue }) {
  // The sections are mounted before this has loaded; those that need it show its loading or error
  // state themselves.
  const { data: choices, isError } = useIssueChoices();
  const persons = useIssuePersons();
  // Goes by the stored issue, not by the Creator field, so the header doesn't follow an unsaved
  // change. If the creator isn't among the persons, the header leaves the name out.
  const creator = persons.find(({ _id }) => _id === issue?.createdByID);
  return (
    <>
      <IssueFormHeader creator={creator} createdAt={issue?.createdAt} isCreation={!issue} />
      <IssueEventSelection raceSeries={choices?.raceSeries} isError={isError} />
      <IssueDetailsSection teams={choices?.teams} isError={isError} persons={persons} />
      <IssueRunInformation />
      <IssuePartSection />
      <IssueJobsSection issue={issue} />
      <LinkedIssuesSection issueID={issue?._id} />
      <IssueResolutionSection persons={persons} />
    </>
  );
});
