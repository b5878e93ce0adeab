/** Every key of the device's storage. Keys that begin with "session_" live for one launch. */
export enum StorageKey {
  DeviceSettings = '_settings',
  AuthInfo = '_authInfo',
  /** The customer's password, encrypted. */
  Vault = '_vault',
  CustomerPreferences = '_customersPrefs',
  /** Of whoever used the app last. */
  KeptTickets = '_heldTickets',
  Stations = '_stations',
  StationsPreferred = '_stationsPreferred',
  VyxFareGrid = '_vyxFareGrid',
  VyxConnections = '_vyxConnections',
  SearchHistory = '_searchHistory',
  PushArchive = '_pushHistory',
  SessionPauseTimestamp = 'session_pauseTimestamp',
  SessionBootTimestamp = 'session_bootTimestamp',
  BoardingTime = 'boardingTime',
}
