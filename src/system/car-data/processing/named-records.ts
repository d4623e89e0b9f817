const processing = 'PostProcessingConfig';

interface NamedRecords {
  /** Where they stand in the form. */
  list: string;
  /** The member that holds their name. */
  member: string;
  /** The lists that refer to them by it: of texts, or of records with that member. */
  usedBy: { list: string; member?: string }[];
}

export const queues: NamedRecords = {
  list: `${processing}.QueueManagerConfiguration.Queues`,
  member: 'Name',
  usedBy: [{ list: `${processing}.ProcessingEnginesConfiguration.ProcessingEngineConfiguration`, member: 'QueueName' }],
};

export const sessionTypes: NamedRecords = {
  list: `${processing}.SessionTypesConfiguration.SessionTypes`,
  member: 'name',
  usedBy: [
    { list: queues.list, member: 'SessionType' },
    { list: `${processing}.SessionManagerConfiguration.OffloadSessionTypes` },
  ],
};
