import type { Store } from '@ngrx/store';
import type { Route } from '~/models/booking/search/route';
import { FlowContext } from '~/models/reference/flow-context';
import type { Place } from '~/models/reference/place';
import { ProductShopUpdateRoute } from '~/store/shop/shop-actions';
import { UpdateRoute } from './booking-actions';

/** Keeps the route of a flow in the store. The real-time pages hold theirs themselves. */
export function updateFlowRoute(store: Pick<Store, 'dispatch'>, context: FlowContext, route: Route<Place>): void {
  if (context === FlowContext.BOOKING) store.dispatch(UpdateRoute(route as Route));
  if (context === FlowContext.PRODUCT_SHOP) store.dispatch(ProductShopUpdateRoute(route));
}
