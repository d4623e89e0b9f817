declare const types: unique symbol;

/** The text of an operation. The compiler knows what it takes and what it answers. */
export type Operation<Answer, Variables> = string & { readonly [types]: (variables: Variables) => Answer };

// biome-ignore lint/suspicious/noExplicitAny: for code that only passes an operation on.
export type AnyOperation = Operation<any, any>;

/** Variables may be left out where the operation demands none. */
export type WithVariables<Variables> =
  Record<never, never> extends Variables ? { variables?: NoInfer<Variables> } : { variables: NoInfer<Variables> };

/** The same for functions. */
export type Given<Variables, Options = never> =
  Record<never, never> extends Variables
    ? [variables?: NoInfer<Variables>, options?: Options]
    : [variables: NoInfer<Variables>, options?: Options];
