import type { DeepLinker } from '~/services/ui/navigation/deep-linker';
import type { PageStack } from '~/services/ui/navigation/page-stack';
import type { ViewName } from '~/services/ui/navigation/page-table';
import type { Windows } from '~/services/ui/overlays/windows';

/**
 * For development: "?page=TicketDetailPage" in the app's own address opens that page over Home, "?window=DateSheet" that
 * window, each with what "&params=" says in JSON.
 */
export async function openByAddress(nav: PageStack, windows: Windows): Promise<void> {
  const query = new URLSearchParams(location.search);
  const params = JSON.parse(query.get('params') ?? '{}') as never;
  const page = query.get('page') as ViewName | null;
  const window = query.get('window') as ViewName | null;
  if (page) await nav.push(page, params);
  if (window) await windows.open(window, params);
}

/** For development: "?link=" with a web address counts as the link that has opened the app. */
export async function followLinkOfAddress(deepLinker: DeepLinker): Promise<void> {
  const link = new URLSearchParams(location.search).get('link');
  if (!link) return;
  const { DeepLinkParser } = await import('~/models/ui/deep-link-parser');
  const info = DeepLinkParser.GetDeepLinkInfo(link);
  if (info) deepLinker.jumpToByDeeplinkUrl(info);
}
