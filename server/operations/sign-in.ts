/*
 * Signs people in and changes their passwords, in two stages. The asynchronous hashing runs in
 * preparations, whose result reaches the operation of the same name as context.prepared. The
 * operations then read the person again and compare the prepared hash with what is stored by then,
 * because either may have changed while the hash was made.
 */
import { randomBytes } from 'node:crypto';
import type { Context, Operations, Preparations } from '../context.ts';
import { demoPassword } from '../demo/persons.ts';
import { changePassword, type Hashed, hashLikeOwn, hashPassword, isPassword } from '../passwords.ts';
import type { Stored } from '../store.ts';
import { makeToken, markOf } from '../token.ts';
import { beginTry } from '../tries.ts';

const SHORTEST = 8;

/**
 * Role and team are taken from the person as they are at this moment.
 */
export const signIn = ({ store }: Context, person: Stored) =>
  makeToken(store, { sub: person._id, role: person.role, team: person.teamID });

const personNamed = ({ store }: Context, username: string): Stored | undefined =>
  store.where('Person', 'username', username)[0];

/** Who has signed in, by the name that was sent along. */
function ownPerson({ store, claims }: Context, username: string): Stored | undefined {
  const person = store.get('Person', claims?.sub ?? '');
  return person?.username === username ? person : undefined;
}

/** The hash of the right password; nothing for a wrong one. */
async function tryPassword(context: Context, username: string, password: string): Promise<Hashed | undefined> {
  // Begun before the first await and ended with the result, so that a try is on record while its
  // hash is still being made. An unknown name counts as well.
  const endTry = beginTry(context, username);
  const person = personNamed(context, username);
  // An unknown name goes through the hashing too and fails only in the next line.
  const tried = await hashLikeOwn(context.store, person?._id, password);
  const isRight = !!person && isPassword(context.store, person._id, tried);
  endTry(isRight);
  return isRight ? tried : undefined;
}

/** The operations below look whether what was tried is still right when they begin. */
export const preparations: Preparations = {
  login: ({ username, password }, context) => tryPassword(context, username, password),

  async setPassword({ username, oldPassword, newPassword }, context) {
    // For anybody but the person signed in this stops before a try is begun. The new password is
    // hashed only if the old one was right.
    const tried = ownPerson(context, username) && (await tryPassword(context, username, oldPassword));
    return tried && { tried, hashed: await hashPassword(newPassword) };
  },

  async resetPassword() {
    // Nine bytes give 12 characters without padding, more than SHORTEST asks for.
    const password = randomBytes(9).toString('base64url');
    return { password, hashed: await hashPassword(password) };
  },
};

export const operations: Operations = {
  // On another machine the stand-in for these providers signs nobody in, and whoever tried would see only that.
  ssoProviders: (_, { store, claims, isRemote }) => (isRemote && !claims ? [] : store.all('SsoProvider')),

  login({ username, password }, context) {
    const person = personNamed(context, username);
    // An unknown name, an inactive person and a wrong password get the same answer. Only an
    // explicit false locks somebody out, a missing isActive doesn't.
    if (!person || person.isActive === false || !isPassword(context.store, person._id, context.prepared)) {
      throw new Error('Wrong user name or password');
    }
    if (context.isRemote && password === demoPassword) {
      throw new Error('This password is published. It opens the server on its own machine only.');
    }
    return { token: signIn(context, person) };
  },

  setPassword({ username, newPassword }, context) {
    const { store, token, prepared } = context;
    const person = ownPerson(context, username);
    // prepared is empty if the name wasn't the person's own or the old password was wrong.
    if (!person || !isPassword(store, person._id, prepared?.tried)) throw new Error('The old password is wrong');
    if (newPassword.length < SHORTEST) throw new Error(`The new password needs at least ${SHORTEST} characters`);
    changePassword(store, person._id, prepared.hashed, markOf(store, token));
    return { success: true };
  },

  resetPassword({ username }, context) {
    const person = personNamed(context, username);
    if (!person) throw new Error('This person does not exist any more');
    // The plain password is returned here for handing over, while changePassword gets only its
    // hash.
    const { password, hashed } = context.prepared;
    changePassword(context.store, person._id, hashed);
    return { password };
  },

  // The same answer for everybody, so that nobody learns who has an account here.
  forgotPassword: () => ({ result: 'This server sends no mail. Please ask an administrator to reset your password.' }),

  selfResetPassword() {
    throw new Error('This link is not valid any more');
  },
};
