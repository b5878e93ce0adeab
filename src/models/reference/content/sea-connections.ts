import type { SeaConnectionNode } from '~/models/api/content-records-messages';

export const ConnectionType = { Hydrofoil: 'Hydrofoil', Ferry: 'Ferry' } as const;

/** A port, the boat that serves it and the train station where both meet. */
export type SeaConnectionInfo = SeaConnectionNode;

export interface PortNode {
  $?: SeaConnectionInfo;
}

export interface SeaConnectionsDocument {
  Boats?: { Stations?: { Station?: PortNode[] }[] };
}
