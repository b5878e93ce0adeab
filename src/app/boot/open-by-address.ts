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
