import { getUserID } from '../frame/base/loginChecks.ts';
import { version } from '../frame/base/version.ts';
import { getHttpUrl } from './endpoints.ts';

/** Whose answers this machine keeps. Another version of the client may read them differently. */
export const cacheOwner = () => [version, getHttpUrl(), getUserID() ?? ''] as const;
