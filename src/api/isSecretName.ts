/** What stands under such a name gives access to something: nobody may read it in a log or on a disk. */
export const isSecretName = (name: string) => /password|secret|apikey/i.test(name);
