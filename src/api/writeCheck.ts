/** The person has taken a write back before it went out. There is nothing to tell them. */
export class Withdrawn extends Error {
  override name = 'Withdrawn';

  constructor() {
    super('Nothing was changed.');
  }
}

/**
 * What is looked at before a write goes out, by the name of its mutation: the one place that no write can pass by. It
 * throws `Withdrawn` where the person doesn't want it after all, and gives nothing for what needs no look.
 */
export const writeCheck: { check?: (name: string, variables: unknown) => Promise<void> | undefined } = {};
