import { jwtDecode } from 'jwt-decode';
import { changeAPIAddress } from '../api/changeAPIAddress.ts';
import { getHttpUrl, getUrl, simpleServerAdress } from '../api/endpoints.ts';
import { GetEditableContestantsForUserDocument } from '../api/generated/operations/GetEditableContestantsForUser.ts';
import { LoginDocument } from '../api/generated/operations/Login.ts';
import type { Operation } from '../api/operation.ts';
import { queryClient } from '../api/queryClient.ts';
import { getUserID } from './base/loginChecks.ts';
import { config_default } from './base/settings.ts';
import { version } from './base/version.ts';
import { beginSession } from './storedLogins.ts';

const currentAddress = (): string => config_default.get('api.address') ?? '';

/** Asks a server that need not be the one in use, and so sends it nothing of the sign-in that is. */
async function ask<Data, Variables>(
  address: string,
  query: Operation<Data, Variables>,
  variables: NoInfer<Variables>,
  token = 'null',
): Promise<Data> {
  const answer = fetch(getUrl(address).http, {
    method: 'POST',
    credentials: 'include',
    headers: { 'Content-Type': 'application/json', authorization: token, 'VLM-CLIENT-VERSION': version },
    body: JSON.stringify({ query, variables }),
  });
  const { data, errors } = await answer
    .then((response) => response.json())
    .catch((cause) => {
      // The browser's own words, such as "Failed to fetch", help nobody who has mistyped an address.
      throw new Error(`The server ${simpleServerAdress(address)} does not answer.`, { cause });
    });
  if (errors?.length) throw new Error(errors[0].message);
  return data ?? ({} as Data);
}

type Credentials = { address: string; username: string; password: string };

/** The token that a server gives for a name and a password. Nothing on this machine changes. */
export async function requestToken({ address, ...variables }: Credentials) {
  const { login } = await ask(address, LoginDocument, variables);
  return login?.token || undefined;
}

/**
 * The one way to be signed in: the server says what the person may edit, then token, lists, address, cache and socket
 * change together. When it can't say so, everything stays as it was.
 */
export async function adoptToken(token: string, address = currentAddress()) {
  const { sub: id = '' } = jwtDecode(token);
  const { person } = await ask(address, GetEditableContestantsForUserDocument, { id }, token);
  beginSession(token, address);
  // What the same person has begun on this screen goes on.
  const isBack = id === getUserID() && getUrl(address).http === getHttpUrl();
  changeAPIAddress(address, !isBack, {
    'security.editableContestantIDs': person?.editableContestantIDs ?? [],
    'security.visibleContestantIDs': person?.visibleContestantIDs ?? [],
    'security.jwt': token,
  });
  if (isBack) void queryClient.invalidateQueries();
}
