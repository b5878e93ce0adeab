import type { Language } from '~/config/language';
import { isSameCode } from '~/models/common/is-same-code';

interface TranslatedNode {
  $?: { lang?: string };
  _?: string;
}

export interface AccessFeeStationsDocument {
  AccessFeeStationList?: {
    station?: { $?: { code: string }; title?: TranslatedNode[]; text?: TranslatedNode[] }[];
  };
}

/** Tells travellers that the place where they arrive asks for a fee. */
export interface AccessFeeMessage {
  readonly code: string;
  readonly title: string;
  readonly html: string;
}

/** Nothing where the fee is not explained in the language; a missing title is left empty. */
export function findAccessFeeMessage(
  document: AccessFeeStationsDocument | null,
  stationCode: string,
  language: Language,
): AccessFeeMessage | undefined {
  const station = document?.AccessFeeStationList?.station?.find(({ $ }) => isSameCode($?.code, stationCode));
  const translate = (nodes: readonly TranslatedNode[] = []) =>
    nodes.find(({ $ }) => $?.lang?.toLowerCase().startsWith(language))?._;

  const html = translate(station?.text);
  return station?.$ && html ? { code: station.$.code, title: translate(station.title) ?? '', html } : undefined;
}
