import { getUserID, hasRequiredRoles } from '../../frame/base/loginChecks.ts';

/** Only its author, and administrators, may publish or delete a package. */
export const isOwnPackage = ({ authorID }: { authorID: string | null }) =>
  hasRequiredRoles(['ADMIN']) || (!!authorID && authorID === getUserID());
