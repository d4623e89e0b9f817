/**
 * The hook of a mutation whose variables hold a key or a password: the cache, which else keeps them for some minutes,
 * forgets them with the screen.
 */
export const forgottenWrite =
  <Options extends object, Mutation>(useMutation: (options: Options & { gcTime: number }) => Mutation) =>
  (options: Options) =>
    useMutation({ ...options, gcTime: 0 });
