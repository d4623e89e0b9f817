interface TargetedLayout {
  _id?: string;
  targetUserIDs?: readonly unknown[] | null;
  targetRoles?: readonly unknown[] | null;
}

/** Whether a setup sheet layout is for all who have none of their own. One without these lists is shown to nobody. */
export const isForEverybody = ({ targetUserIDs, targetRoles }: TargetedLayout): boolean =>
  targetUserIDs?.length === 0 && targetRoles?.length === 0;
