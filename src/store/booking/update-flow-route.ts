import type { Action } from '@ngrx/store';
import type { Route } from '~/models/booking/route';
import { FlowContext } from '~/models/reference/flow-context';
import type { Place } from '~/models/reference/place';
import { ProductShopUpdateRoute } from '~/store/shop/shop-actions';
import { UpdateRoute } from './booking-actions';

/** The action that changes the route of a flow. The real-time pages keep theirs themselves. */
export function updateFlowRoute(context: FlowContext, route: Route<Place>): Action | null {
  switch (context) {
    case FlowContext.BOOKING:
      return UpdateRoute(route as Route);
    case FlowContext.PRODUCT_SHOP:
      return ProductShopUpdateRoute(route);
    case FlowContext.REALTIME:
      return null;
  }
}
