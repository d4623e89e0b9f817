/** Names and addresses that belong to a deployment, not to the program. */
export const deployment = {
  /** The servers of customers end in it. */
  customerDomain: 'tarnholm.net',
  /** Stands in the address of a server that is reached through the relay. */
  relayMarker: 'kelvo',
  downloadAddress: 'https://velmora.tarnholm.com/download',
  issueFormAddress: 'https://velmora.tarnholm.com/report-an-issue',
  /** How a program signs in to the outside simulation service. */
  canopyHelpAddress: 'https://canopy.example/help/authenticating-programmatically',
};
