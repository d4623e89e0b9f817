/*
 * Provides the hooks that add and remove an element, both built on useWrite. Each hands over its
 * mutation, its messages and the queries to refresh, which are those of the chassis specification
 * along with those that the kind names.
 */
import { useAddSpecificationMutation } from '../../api/generated/operations/AddSpecification.ts';
import { useRemoveSpecificationMutation } from '../../api/generated/operations/RemoveSpecification.ts';
import { useWrite } from '../../api/useWrite.ts';
import { chassisSpecQueries } from '../version/chassis-spec.ts';
import type { ElementKind, ElementSpec } from './element-kind.ts';

/** All that shows elements of this kind. */
export const queriesOf = <Spec extends ElementSpec>({ shownBy }: Pick<ElementKind<Spec>, 'shownBy'>) => [
  ...chassisSpecQueries,
  ...shownBy,
];

/**
 * The messages come from the kind, so a gear and a spring report their creation in their own
 * words.
 */
export const useAddElement = <Spec extends ElementSpec>(kind: ElementKind<Spec>) =>
  useWrite({
    useMutation: useAddSpecificationMutation,
    done: kind.created,
    failed: kind.notCreated,
    refresh: queriesOf(kind),
  });

/**
 * The messages are the same for all kinds here; the kind only decides what is refreshed.
 */
export const useRemoveElement = <Spec extends ElementSpec>(kind: ElementKind<Spec>) =>
  useWrite({
    useMutation: useRemoveSpecificationMutation,
    done: 'Specification deleted',
    failed: 'Unable to delete specification',
    refresh: queriesOf(kind),
  });
