/*
 * Shows a sign-in page for a stored provider and, once a person is chosen there, redirects to the
 * page that asked with a token in its query. GET and POST pass the same checks first: the caller
 * has to be on this machine and the provider in the store. The persons are worked out anew for
 * each request, so a POST can't choose somebody whom the page would not offer now. The address to
 * return to travels from the referer through a hidden field and is checked again when it comes
 * back.
 */
import type { IncomingMessage } from 'node:http';
import type { Context } from '../context.ts';
import { demoPassword } from '../demo/persons.ts';
import { isLocal, isLoopback, Refusal, type Route, readText } from '../exchange.ts';
import { escapeHtml } from '../html.ts';
import { signIn } from '../operations/sign-in.ts';
import { hashLikeOwn, isPassword } from '../passwords.ts';
import type { Stored } from '../store.ts';

/**
 * Stands in for an outside identity provider: it lets one choose a demo person, whose password is published anyway, and
 * goes back to the page that asked, with a token.
 */
export const answerSso: Route = async ([name], request, response, context) => {
  if (!isLoopback(request)) throw new Refusal(403, 'Demo persons sign in on the machine of this server only.');
  if (!context.store.where('SsoProvider', 'name', name)[0]) throw new Refusal(404, 'This provider does not exist.');
  const persons = await demoPersons(context);
  if (request.method === 'POST') {
    const form = new URLSearchParams(await readText(request, context));
    const person = persons.find(({ _id }) => _id === form.get('person'));
    if (!person) throw new Refusal(400, 'This person can not sign in here.');
    const page = pageOf(form.get('page'), request);
    page.searchParams.set('token', signIn(context, person));
    // With 303 the browser fetches the page by GET, so the form isn't posted a second time.
    return void response.writeHead(303, { location: page.href }).end();
  }
  const page = escapeHtml(pageOf(request.headers.referer, request).href);
  const buttons = persons.map(({ _id, name, role }) => {
    // The role CAR_ENGINEER is shown as "car engineer", and a person without a role gets an empty
    // text.
    const words = String(role ?? '')
      .toLowerCase()
      .replaceAll('_', ' ');
    return `<button name="person" value="${escapeHtml(_id)}">${escapeHtml(name)}<small>${escapeHtml(words)}</small></button>`;
  });
  response
    .writeHead(200, { 'content-type': 'text/html; charset=utf-8', 'referrer-policy': 'same-origin' })
    .end(`<!doctype html>
<html lang="en"><meta name="viewport" content="width=device-width"><title>Sign in with ${escapeHtml(name)}</title>
<style>
  :root { color-scheme: light dark; font: 14px system-ui; background: light-dark(#f3f4f6, #0b0d10) }
  form { display: grid; gap: 6px; max-width: 360px; margin: 8vh auto; padding: 0 16px }
  h1 { margin: 0; font-size: 20px }
  h1 span { text-transform: capitalize }
  p { margin: 0 0 12px; opacity: 0.7 }
  button {
    display: flex; justify-content: space-between; padding: 9px 12px; font: inherit; cursor: pointer;
    background: light-dark(#fff, #14181d); border: 1px solid light-dark(#d1d5db, #2f363f); border-radius: 2px
  }
  button:hover { border-color: #2b5cf6 }
  small { font-size: 12px; opacity: 0.7 }
</style>
<form method="post"><h1>Sign in with <span>${escapeHtml(name)}</span></h1>
<p>This server stands in for the provider. Choose a demo person.</p><input type="hidden" name="page" value="${page}">${buttons.join('')}</form>
</html>`);
};

/**
 * Active persons whose password is still the demo one. Only an explicit false makes somebody
 * inactive, so a record without the field counts as active. Whoever has set another password drops
 * out here.
 */
async function demoPersons({ store }: Context): Promise<Stored[]> {
  const persons = store.all('Person').filter(({ _id, isActive }) => isActive !== false && store.get('Password', _id));
  // The results keep the order of the persons, which the index in the filter below relies on.
  const tried = await Promise.all(persons.map(({ _id }) => hashLikeOwn(store, _id, demoPassword)));
  return persons.filter(({ _id }, index) => isPassword(store, _id, tried[index]));
}

/** A token is sent to pages of this machine only. `npm start` puts the page one port above the server. */
function pageOf(address: string | null | undefined, { headers }: IncomingMessage): URL {
  const page = address && URL.canParse(address) ? new URL(address) : undefined;
  if (page && isLocal(page.origin)) return page;
  // A host of localhost:8348 leads to port 8349. URL leaves out the default port, so a host
  // without one counts as 80 and leads to 81.
  const own = new URL(`http://${headers.host}`);
  own.port = String(Number(own.port || 80) + 1);
  return own;
}
