import { useQueryClient } from '@tanstack/react-query';
import { showErrorNotification, showSuccessNotification } from '../frame/base/notifications.tsx';

/** One write to the server, and what is said about it. */
export interface Write<Variables, Answer = unknown> {
  /** The generated hook of the mutation. */
  useMutation: () => { mutateAsync: (variables: Variables) => Promise<Answer> };
  /** "Team created"; left out where the screen itself shows it. */
  done?: string;
  /** "Unable to create team"; a function where the server's reason decides. */
  failed: string | ((reason: string) => string);
  /** The queries that show the record, by the name of their operation or the key of their grid. */
  refresh: readonly string[];
}

/** Some writes answer their refusal, in place of failing with it. */
function refusalIn(answer: unknown): string | undefined {
  const results = Object.values(answer ?? {}) as ({ error?: { message?: string | null } | null } | null)[];
  return results.find((result) => result?.error)?.error?.message ?? undefined;
}

/** Gives the answer when the server has stored it, and fails when it has not; either way the user knows. */
export function useWrite<Variables, Answer>({ useMutation, done, failed, refresh }: Write<Variables, Answer>) {
  const { mutateAsync } = useMutation();
  const cache = useQueryClient();
  return async (variables: Variables) => {
    let answer: Answer;
    try {
      answer = await mutateAsync(variables);
      const refusal = refusalIn(answer);
      if (refusal) throw new Error(refusal);
    } catch (error) {
      showErrorNotification(typeof failed === 'string' ? failed : failed((error as Error).message));
      throw error;
    }
    if (done) showSuccessNotification(done);
    for (const name of refresh) void cache.invalidateQueries({ queryKey: [name] });
    return answer;
  };
}
