import { type DocumentNode, GraphQLError, Kind, type SelectionSetNode } from 'graphql';

/** The program's deepest query has nine levels. Each further one may multiply the records of the one above. */
const MAX_DEPTH = 10;

/** Questions about the schema don't count: they are deep, and the library limits what they can ask. */
const ABOUT_SCHEMA = ['__schema', '__type'];

export function checkDepth({ definitions }: DocumentNode) {
  const fragments = new Map(
    definitions.flatMap((node) => (node.kind === Kind.FRAGMENT_DEFINITION ? [[node.name.value, node]] : [])),
  );
  const depths = new Map<string, number>();

  function depthOf(set: SelectionSetNode | undefined): number {
    return Math.max(
      0,
      ...(set?.selections ?? []).map((node) => {
        if (node.kind === Kind.INLINE_FRAGMENT) return depthOf(node.selectionSet);
        const name = node.name.value;
        if (node.kind === Kind.FIELD) return ABOUT_SCHEMA.includes(name) ? 0 : 1 + depthOf(node.selectionSet);
        if (!depths.has(name)) {
          // A fragment that holds itself is refused by the library, after this.
          depths.set(name, 0);
          depths.set(name, depthOf(fragments.get(name)?.selectionSet));
        }
        return depths.get(name) ?? 0;
      }),
    );
  }

  for (const node of definitions)
    if (node.kind === Kind.OPERATION_DEFINITION && depthOf(node.selectionSet) > MAX_DEPTH) throw tooDeep();
}

export const tooDeep = () => new GraphQLError(`This query is too deep: it may have ${MAX_DEPTH} levels.`);

/** Levels of the values beside a query. Many more would fill the stack of whatever reads them. */
const MAX_NESTING = 500;

export function checkNesting(variables: unknown, levels = MAX_NESTING) {
  if (typeof variables !== 'object' || !variables) return;
  if (!levels) throw new GraphQLError(`The values of this query are too deep: they may have ${MAX_NESTING} levels.`);
  for (const inner of Object.values(variables)) checkNesting(inner, levels - 1);
}
