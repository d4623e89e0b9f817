/** What shows the configurations, to be read again after a write. */
export const showCarDataConfigs = ['GetCarDataServiceConfigs', 'GetCarDataServiceConfig'] as const;
