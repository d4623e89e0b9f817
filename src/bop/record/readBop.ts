import { fetcher } from '../../api/fetcher.ts';
import { GetBopForSessionDocument } from '../../api/generated/operations/GetBopForSession.ts';

/** The limits of a session as they are now */
export const readBop = async (sessionID: string) =>
  (await fetcher(GetBopForSessionDocument, { sessionID })()).bops?.items?.[0] ?? undefined;
