/** The message inside a push notification. Fields that the operator sends beyond these are kept. */
export interface PushNotificationContent {
  /** Together with `_dId` the message's key. */
  _mId: string;
  _dId: string;
  /** A message without a title is ignored. */
  msg_detail_title: string;
  msg_detail_body?: string;
  /** As received: Italian time as "YYYY-MM-DDTHH:mm:ss". In the archive: ms since the epoch as text. */
  msg_expiry_date?: string;
  action_deeplink_type?: string;
  action_deeplink_label?: string;
  action_deeplink_params?: string;
  track_url?: string;
}

export interface PushPayload {
  /** The traveller opened the app by tapping the notification. */
  isClicked: boolean;
  isResumed?: boolean;
  Notification: PushNotificationContent;
}

/** As phones hand it over: not all of them know truth values, and some send the message in a list. */
export interface ReceivedPush {
  isClicked?: boolean | string;
  isResumed?: boolean | string;
  Notification?: PushNotificationContent | readonly PushNotificationContent[];
}

export function normalizePushData(received: ReceivedPush): Partial<PushPayload> {
  const isTrue = (value: unknown): boolean => value === true || value === 'true';
  return {
    ...received,
    isClicked: isTrue(received.isClicked),
    isResumed: isTrue(received.isResumed),
    Notification: [received.Notification ?? []].flat()[0],
  };
}

export interface PushArchiveItem {
  /** -1 when nobody was logged in. */
  customerId?: string | number;
  updateTime: number;
  data: PushPayload;
  key: string;
  isRead: boolean;
}

export interface PushArchive {
  archive: PushArchiveItem[];
}

export interface PushInfo {
  /** The device's address for push messages; empty until it has one. */
  token: string;
  lastPush: PushPayload | null;
}
