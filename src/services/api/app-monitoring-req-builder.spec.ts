import type { BookingState } from '~/models/booking/booking-state';
import { createBookingState } from '~/models/booking/booking-state';
import { ONE_ADULT } from '~/models/booking/passengers/passengers';
import { ProductCatalogue } from '~/models/booking/fares/product-catalogue';
import { SearchRequest } from '~/models/booking/search/search-request';
import type { AuthInfo } from '~/models/customer/auth-info';
import { StationClass } from '~/models/reference/station';
import { createJourney, createJourneyView, createStation } from '~/testing/booking-fixtures';
import { AppMonitoringProblem } from './app-monitoring-problem';
import { AppMonitoringReqBuilder as Builder } from './app-monitoring-req-builder';

const session: AuthInfo = { Agent: null, Credentials: { username: 'x' }, SessionId: 'ab-12' };
const day = new Date(2026, 5, 10);

function createState(changes: Partial<BookingState> = {}): BookingState {
  const state = createBookingState();
  const [productElected] = ProductCatalogue;
  const out = createJourneyView(createJourney('OUT', ['RMT', 'MC_']), { productElected, amountElected: 40 });
  const firstSegment = [{ ...out.itinerary.firstSegment[0], trainNumber: '9900' }];
  return {
    ...state,
    route: { dep: createStation('RMT'), arr: createStation('MC_') },
    dates: { outbound: day, inbound: null },
    searchReq: new SearchRequest({ AdultNumber: 2, ChildNumber: 1, InfantNumber: 1 }),
    cart: state.cart.with({ journeyOut: { ...out, itinerary: { ...out.itinerary, firstSegment } }, journeyIn: out }),
    ...changes,
  };
}

/** Without the time, and with one name for the number that joins the lines. */
const fieldsOf = (line: string) =>
  line.replace(/^[\d/]{10} [\d:]{12}-/, '').replace(`asid=${Builder.CurrentASID}&`, 'asid=N&');

describe('AppMonitoringReqBuilder', () => {
  // As when the app starts: tests before may have searched.
  beforeEach(() => void Object.assign(Builder, { lastSearch: null, lowestFares: {} }));

  it('writes what was chosen after what was searched, in the order that the readers know', () => {
    expect(() => Builder.GetGridApiReq(true, createState(), session)).toThrow('Nothing was searched for');
    expect(Builder.CommentForFinalize(null)).toMatch(/^ASID:not found-\d+$/);

    expect(fieldsOf(Builder.GetSearchApiReq(createState(), session))).toBe(
      'MachineId=ab12&DataAndata=10/06/2026&DataRitorno=&StazPartenza=RMT&StazArrivo=MC_&RicercaCtx=TirvoApp' +
        '&AR=false&ADT=1&SNR=0&YNG=0&CHD=0&asid=N&tipo=ricerca',
    );
    const { name } = ProductCatalogue[0];
    const train = 'DataPartenza=10/06/2026&TrainNumber=9900&StazPartenza=RMT&StazArrivo=MC_&OraPartenza=09:00-09:00';
    const fare = `MachineId=ab12&${train}&change=false&paxcount=3`;
    const flow = 'canale=AppTirvo&promocode=null&asid=N';
    const chosen = `price=40&fare=Low Cost in ${name}&farecode=BASE&class=${name}&tipo=fare`;
    expect(fieldsOf(Builder.GetFareApiReq(true, createState(), session))).toBe(
      `${fare}&faremin=undefined&farecodemin=undefined&tipoflusso=standard&pricemin=undefined&${flow}&${chosen}`,
    );
    const lowest = `faremin=Low Cost in ${name}&farecodemin=BASE&tipoflusso=standard&pricemin=40`;
    expect(fieldsOf(Builder.GetGridApiReq(true, createState(), session))).toBe(
      `${fare}&${lowest}&${flow}&tipo=griglia`,
    );
    expect(fieldsOf(Builder.GetFareApiReq(true, createState(), session))).toBe(`${fare}&${lowest}&${flow}&${chosen}`);
    expect(Builder.CommentForFinalize(session)).toBe(`ASID:ab12-${Builder.CurrentASID}`);
  });

  it('names the stations of a partner, and turns them round on the way back', () => {
    const arr = createStation('PAR', StationClass.WHITELABEL);
    const route = { dep: createStation('RMT'), arr };
    const state = createState({ route, dates: { outbound: day, inbound: day }, paxs: { ...ONE_ADULT, senior: 2 } });
    expect(Builder.GetSearchApiReq(state, session)).toContain(
      '&DataRitorno=10/06/2026&StazPartenza=RMT&StazArrivo=PAR&StazPartenzaNome=RMT&StazArrivoNome=PAR' +
        '&RicercaCtx=WhiteLabelAPP&AR=true&ADT=1&SNR=2&',
    );
    const promocode = { code: 'SUMMER', hidden: false };
    const back = Builder.GetGridApiReq(false, { ...state, promocode }, session);
    expect(back).toContain('&StazPartenza=PAR&StazArrivo=RMT&');
    expect(back).toContain('&promocode=SUMMER&');
  });

  it('draws a new number with every search and error', () => {
    vi.spyOn(Math, 'random').mockReturnValueOnce(0.1).mockReturnValueOnce(0.2).mockReturnValueOnce(0.3);
    const lines = [
      Builder.GetSearchApiReq(createState(), session),
      Builder.GetGridApiReq(true, createState(), session),
      Builder.ParseErrorApiReq(AppMonitoringProblem.BootFailed, 'x', session),
      Builder.GetGridApiReq(true, createState(), session),
      Builder.GetSearchApiReq(createState(), session),
    ];
    expect(lines.map((line) => /asid=(\d+)/.exec(line)?.[1])).toEqual(['100', '100', '200', '200', '300']);
  });
});
