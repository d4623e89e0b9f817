/** What a person is told of a failed request. A browser's own words for a server out of reach help nobody. */
export function reasonOf(error: unknown): string | undefined {
  if (error instanceof TypeError) return 'Unable to connect to the database.';
  return error instanceof Error ? error.message : undefined;
}
