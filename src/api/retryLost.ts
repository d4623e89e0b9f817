import { isTest } from '../frame/base/settings.ts';
import { ServerRefusal } from './fetcher.ts';
import { NoAnswer } from './hangingRequests.ts';

/** For `retry` of a query: one request that gets lost is sent again. What the server has refused it refuses again. */
export const retryLost = (failures: number, error: Error) =>
  !isTest && failures < 3 && !(error instanceof ServerRefusal || error instanceof NoAnswer);
