/*
 * Reads the projects that hours are booked on, unwrapped from the response into plain rows.
 */
import { useGetProjectsListQuery } from '../../api/generated/operations/GetProjectsList.ts';
import type { GetProjectsListQuery } from '../../api/generated/types.ts';
import type { whileInSight } from '../../api/whileInSight.ts';
import { present } from '../../domain/guards.ts';

/**
 * Kept outside the hook so that its identity is stable and unchanged data needn't be selected anew
 * on each render.
 */
const projectsOf = ({ projects }: GetProjectsListQuery) => present(projects?.items);

export type Project = ReturnType<typeof projectsOf>[number];

/** What hours are booked on. */
export const useProjects = (options?: typeof whileInSight) =>
  useGetProjectsListQuery(undefined, { select: projectsOf, ...options });
