/*
 * Reads the layouts saved for one `intendedFor` and offers hooks that add or change them. Both
 * kinds of write name `layoutQueries` as what to refresh, which is the query behind
 * `useSavedLayouts`, so lists on screen can follow a change. `useUpdateLayout` sends the variables
 * it is given, whereas `useEditLayout` hands `useMergedWrite` a way to read the current record
 * first.
 */
import { fetcher } from '../api/fetcher.ts';
import type { EnumFlexLayoutConfigIntendedFor } from '../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import { useAddFlexLayoutConfigMutation } from '../api/generated/operations/AddFlexLayoutConfig.ts';
import {
  GetFlexLayoutConfigForIntentionDocument,
  useGetFlexLayoutConfigForIntentionQuery,
} from '../api/generated/operations/GetFlexLayoutConfigForIntention.ts';
import { useUpdateFlexLayoutConfigMutation } from '../api/generated/operations/UpdateFlexLayoutConfig.ts';
import type {
  GetFlexLayoutConfigForIntentionQuery,
  UpdateFlexLayoutConfigMutationVariables,
} from '../api/generated/types.ts';
import { useWrite } from '../api/useWrite.ts';
import { notNullish } from '../domain/guards.ts';
import { getUserID, hasRequiredRoles } from '../frame/base/loginChecks.ts';
import { useMergedWrite } from '../records/useMergedWrite.ts';

type Items = NonNullable<NonNullable<GetFlexLayoutConfigForIntentionQuery['flexLayoutConfigs']>['items']>;
export type SavedLayout = NonNullable<Items[number]>;

/** What shows the saved layouts: every page has its own. */
export const layoutQueries = ['GetFlexLayoutConfigForIntention'] as const;

/**
 * The list may be missing and may hold nulls: a null `flexLayoutConfigs` gives `[]`, and `[a,
 * null]` gives `[a]`.
 */
const layoutsOf = ({ flexLayoutConfigs }: GetFlexLayoutConfigForIntentionQuery) =>
  (flexLayoutConfigs?.items ?? []).filter(notNullish);

export const useSavedLayouts = (intendedFor: EnumFlexLayoutConfigIntendedFor) =>
  useGetFlexLayoutConfigForIntentionQuery({ intendedFor }, { select: layoutsOf });

/** "Race pace - 2" */
export const savedLayoutName = ({ name, version }: { name?: string | null; version?: string | null }) =>
  [name, version].filter(Boolean).join(' - ');

/** People see their own layouts and the published ones; an administrator sees all. */
export const isVisible = ({ isPublic, authorID }: SavedLayout) =>
  !!isPublic || authorID === getUserID() || hasRequiredRoles(['ADMIN']);

export const useAddLayout = () =>
  useWrite({
    useMutation: useAddFlexLayoutConfigMutation,
    done: 'Plot Configuration Added',
    failed: 'Unable to add plot configuration',
    refresh: layoutQueries,
  });

/**
 * Shared by the plain update and the merged edit, so both show the same messages and refresh the
 * same query.
 */
const updating = {
  useMutation: useUpdateFlexLayoutConfigMutation,
  done: 'Plot Configuration Updated',
  failed: 'Unable to update plot configuration',
  refresh: layoutQueries,
};
export const useUpdateLayout = () => useWrite(updating);

/** Everything about a saved layout but the panels in it. */
export type LayoutDetails = Partial<Pick<SavedLayout, 'name' | 'targetRoles' | 'targetUserIDs'>>;

/** Changes what others may change meanwhile, too. */
export const useEditLayout = ({ _id: id, intendedFor }: SavedLayout) =>
  useMergedWrite<LayoutDetails, UpdateFlexLayoutConfigMutationVariables>({
    ...updating,
    // Asks through `fetcher` instead of using the layout passed to the hook, which may be out of
    // date by now. It fetches the whole list for `intendedFor` and picks by id; a layout no longer
    // in that list gives undefined.
    read: async () =>
      layoutsOf(await fetcher(GetFlexLayoutConfigForIntentionDocument, { intendedFor })()).find(
        ({ _id }) => _id === id,
      ),
    variables: (record) => ({ id, record }),
  });
