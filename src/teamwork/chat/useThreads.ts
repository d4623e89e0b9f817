/*
 * Queries the person's chat threads and derives the type of a thread from the same selector.
 */
import { useMyChatThreadsQuery } from '../../api/generated/operations/MyChatThreads.ts';
import type { MyChatThreadsQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';

/**
 * Defined outside the hook, so the selector keeps its identity between renders.
 */
const threadsOf = ({ myChatThreads }: MyChatThreadsQuery) => present(myChatThreads);

export type ChatThread = ReturnType<typeof threadsOf>[number];

/** The person's own conversations. */
export const useThreads = () => useMyChatThreadsQuery(undefined, { select: threadsOf });
