import { isOwn } from '../../frame/base/loginChecks.ts';

/** Only its author, and administrators, may publish or delete a package. */
export const isOwnPackage = ({ authorID }: { authorID: string | null }) => isOwn(authorID);
