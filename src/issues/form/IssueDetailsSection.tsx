/*
 * Lays out the descriptive fields of an issue: creator, department, status, area, customers,
 * responsible persons, tags, priority and details. Teams and persons come from the caller, while
 * statuses and departments are fetched here. The fields appear once both teams and statuses are
 * there; until then a loading or error state takes their place. The fields work on the form around
 * them by name, so this section keeps no values of its own.
 */
import { useState } from 'react';
import { useGetAllDepartmentsQuery } from '../../api/generated/operations/GetAllDepartments.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { PageLink } from '../../frame/PageLink.tsx';
import { Section } from '../../records/Section.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { FieldLabel } from '../../ui/fieldLook.tsx';
import { TreeViewField } from '../../ui/form/TreeViewField.tsx';
import type { TreeViewItemData } from '../../ui/form/treeViewSelection.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useIssueStatuses } from '../useIssueStatuses.ts';
import { ChoiceField } from './ChoiceField.tsx';
import { IssueTagsField } from './IssueTagsField.tsx';
import { PersonField } from './PersonField.tsx';
import { PriorityField } from './PriorityField.tsx';
import type { IssuePerson } from './useIssuePersons.ts';

interface IssueDetailsSectionProps {
  /**
   * Undefined until loaded; an empty list counts as loaded and shows the fields.
   */
  teams?: readonly TreeViewItemData[];
  /**
   * Tells of the caller's loading alone, not of the statuses or departments fetched here.
   */
  isError: boolean;
  persons: readonly IssuePerson[];
}

export function IssueDetailsSection({ teams, isError, persons }: IssueDetailsSectionProps) {
  const { statuses, isLoading, hasNone } = useIssueStatuses();
  // Not waited for: until the departments arrive, the select offers just its empty option.
  const { data } = useGetAllDepartmentsQuery();
  // Read once when the section is mounted; a change of roles shows after it is mounted again.
  const [mayClose] = useState(() => hasRequiredRoles(['ADMIN', 'FAULT_ADMIN']));
  if (!teams || isLoading)
    return (
      <Section title="Details">
        <DataState data={undefined} isError={isError} />
      </Section>
    );
  // The tree field wants value and label, and a person without a name gets an empty label rather
  // than null.
  const options = persons.map(({ _id, name }) => ({ value: _id, label: name ?? '' }));
  return (
    <Section title="Details">
      <div className="grid grid-cols-2 items-start gap-x-4 gap-y-2 @3xl:grid-cols-4">
        <PersonField name="createdByID" label="Creator" persons={persons} nobody="--- Me ---" />
        <ChoiceField name="departmentID" label="Department">
          <option value="" />
          {data?.departments?.items?.map(
            (department) =>
              department && (
                <option key={department._id} value={department._id}>
                  {department.name}
                </option>
              ),
          )}
        </ChoiceField>
        <ChoiceField name="userEnumIssueStatusID" label="Status" required>
          <option value="">---select an issue status---</option>
          {statuses.map(({ _id, name, systemKey }) => {
            // Someone without the right sees the closed status greyed out, with the needed roles
            // after its name. It is disabled rather than left out, so an issue that is closed
            // already still shows its status. The test goes by systemKey, as the name is free text
            // that may differ.
            const isBlocked = systemKey === 'CLOSED' && !mayClose;
            return (
              <option key={_id} value={_id} disabled={isBlocked}>
                {isBlocked ? `${name} (ADMIN or FAULT ADMIN only)` : name}
              </option>
            );
          })}
        </ChoiceField>
        <InputFormField name="area" label="Area" />
        {hasNone && (
          <p className="col-span-full text-muted">
            There are no issue statuses yet. Add one of the type "Issue Status" in{' '}
            <PageLink isMarked to="/admin/user-enums">
              User Enums
            </PageLink>
            .
          </p>
        )}
      </div>
      <div className="grid gap-x-4 gap-y-3 @2xl:grid-cols-3">
        <Titled title="Customer">
          <TreeViewField name="teamIDs" label="Customer" data={teams} />
        </Titled>
        <Titled title="Responsible persons">
          <TreeViewField name="assigneeIDs" label="Responsible persons" data={options} />
        </Titled>
        <IssueTagsField />
      </div>
      <PriorityField />
      <InputFormField name="descriptionDetails" label="Details" as="textarea" autoScaleHeight />
    </Section>
  );
}

/**
 * Puts a heading above fields that show none themselves. The min-w-0 lets the grid column become
 * narrower than its content, which long names would otherwise push wide.
 */
const Titled = ({ title, children }: { title: string; children: React.ReactNode }) => (
  <div className="min-w-0">
    <FieldLabel>{title}</FieldLabel>
    {children}
  </div>
);
