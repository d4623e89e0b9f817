/*
 * Lays out how an issue was resolved: the dates, the person, the containment and the root cause.
 */
import { Section } from '../../records/Section.tsx';
import { DateTimeFormField } from '../../ui/stateful-form/DateTimeFormField.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { StyledInput } from '../../ui/stateful-form/StyledInput.tsx';
import { PersonField } from './PersonField.tsx';
import type { IssuePerson } from './useIssuePersons.ts';

/**
 * Needs nothing but the persons, because the named fields find their values in the form around
 * them. A name here must therefore match a field of the issue's values. Resolved Date and Resolved
 * By are two independent fields; nothing here fills the one from the other or from the status.
 */
export const IssueResolutionSection = ({ persons }: { persons: readonly IssuePerson[] }) => (
  <Section title="Resolution">
    <div className="grid grid-cols-2 items-start gap-x-4 gap-y-2 @2xl:grid-cols-3 @5xl:grid-cols-5">
      <DateTimeFormField name="targetDate" label="Target Date" />
      <DateTimeFormField name="closedAt" label="Resolved Date" />
      <PersonField name="closedByID" label="Resolved By" persons={persons} />
      <StyledInput label="Ticket (coming soon)" disabled />
      <StyledInput label="Effort (coming soon)" disabled />
    </div>
    <div className="grid gap-x-4 @lg:grid-cols-2">
      <InputFormField name="containment" label="Containment" as="textarea" autoScaleHeight />
      <InputFormField name="rootCause" label="Root Cause" as="textarea" autoScaleHeight />
    </div>
  </Section>
);
