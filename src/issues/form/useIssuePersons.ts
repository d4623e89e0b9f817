/*
 * Gives the loaded persons, or one shared empty list until then.
 */
import { usePersons } from '../../records/usePersons.ts';

export type IssuePerson = NonNullable<ReturnType<typeof usePersons>['data']>[number];

const noPersons: IssuePerson[] = [];

export const useIssuePersons = () => usePersons().data ?? noPersons;
