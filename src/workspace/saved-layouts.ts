import type { EnumFlexLayoutConfigIntendedFor } from '../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import { useAddFlexLayoutConfigMutation } from '../api/generated/operations/AddFlexLayoutConfig.ts';
import { useGetFlexLayoutConfigForIntentionQuery } from '../api/generated/operations/GetFlexLayoutConfigForIntention.ts';
import { useUpdateFlexLayoutConfigMutation } from '../api/generated/operations/UpdateFlexLayoutConfig.ts';
import type { GetFlexLayoutConfigForIntentionQuery } from '../api/generated/types.ts';
import { useWrite } from '../api/useWrite.ts';
import { notNullish } from '../domain/guards.ts';
import { getUserID, hasRequiredRoles } from '../frame/base/loginChecks.ts';

type Items = NonNullable<NonNullable<GetFlexLayoutConfigForIntentionQuery['flexLayoutConfigs']>['items']>;
export type SavedLayout = NonNullable<Items[number]>;

/** What shows the saved layouts: every page has its own. */
export const layoutQueries = ['GetFlexLayoutConfigForIntention'];

const layoutsOf = ({ flexLayoutConfigs }: GetFlexLayoutConfigForIntentionQuery) =>
  (flexLayoutConfigs?.items ?? []).filter(notNullish);

export const useSavedLayouts = (intendedFor: EnumFlexLayoutConfigIntendedFor) =>
  useGetFlexLayoutConfigForIntentionQuery({ intendedFor }, { select: layoutsOf });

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

export const useUpdateLayout = () =>
  useWrite({
    useMutation: useUpdateFlexLayoutConfigMutation,
    done: 'Plot Configuration Updated',
    failed: 'Unable to update plot configuration',
    refresh: layoutQueries,
  });
