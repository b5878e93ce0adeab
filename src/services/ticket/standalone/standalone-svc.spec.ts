import { TestBed } from '@angular/core/testing';
import { lastValueFrom, of } from 'rxjs';
import type { LoyaltyBenefitData } from '~/models/api/booking-records';
import { ErrorApi } from '~/models/api/error-api';
import { Ticket } from '~/models/ticket/ticket';
import type { TicketJourney } from '~/models/ticket/ticket-journey';
import { TicketOperation } from '~/models/ticket/ticket-vocabulary';
import { AuthSvc } from '~/services/customer/auth-svc';
import { CustomerSvc } from '~/services/customer/customer-svc';
import { Windows } from '~/services/ui/overlays/windows';
import { provideSimulatedBackEnd } from '~/testing/simulated-back-end';
import { createSimulator } from '../../../../simulator/simulator';
import { StandaloneSvc } from './standalone-svc';

describe('StandaloneSvc', () => {
  const simulator = createSimulator();
  const open = vi.fn();
  let standaloneSvc: StandaloneSvc;
  let auth: AuthSvc;

  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [provideSimulatedBackEnd(simulator), { provide: Windows, useValue: { open } }],
    });
    [standaloneSvc, auth] = [TestBed.inject(StandaloneSvc), TestBed.inject(AuthSvc)];
    await auth.setupStorage();
  });

  it('answers at once with the first journey that allows what is asked for', () => {
    const journeyOut = { key: 'OUT', allowLeaveNow: true } as TicketJourney;
    const journeyIn = { key: 'IN', allowLeaveNow: true } as TicketJourney;
    const callback = vi.fn();
    const { EditSeats, EditLeaveNow, EditJourney } = TicketOperation;
    for (const operation of [EditSeats, EditLeaveNow, EditJourney])
      standaloneSvc.startFlow(operation, new Ticket({ journeyOut, journeyIn }), callback);
    expect(callback.mock.calls).toEqual([
      [{ type: EditSeats, journey: undefined }],
      [{ type: EditLeaveNow, journey: journeyOut }],
    ]);
  });

  it('hands on what the window closes with, also nothing', async () => {
    for (const result of [{ type: TicketOperation.EditLounge }, undefined]) {
      open.mockReturnValue({ closed: Promise.resolve(result) });
      const answer = await new Promise((resolve) =>
        standaloneSvc.startFlow(TicketOperation.EditLounge, new Ticket(), resolve),
      );
      expect(answer).toBe(result);
    }
  });

  it('brings the points up to date in the session that holds the booking', async () => {
    const account = simulator.accounts.find(({ agent }) => agent?.LoyaltyInfo)!;
    await lastValueFrom(auth.login(account));
    const { Signature } = auth.currentInfo;
    for (const points of [1234, 5678]) {
      account.agent!.LoyaltyInfo!.AvailableLoyaltyPoints = points;
      const info = await lastValueFrom(standaloneSvc.refreshAuthInfo());
      expect([info.Agent?.LoyaltyInfo?.AvailableLoyaltyPoints, info.Signature]).toEqual([points, Signature]);
    }
  });

  it('knows the first benefit of a customer, and none of a guest or after a failure', async () => {
    const getLoyaltyPoints = vi.spyOn(TestBed.inject(CustomerSvc), 'getLoyaltyPoints');
    const benefits = [{ ProductName: 'Lounge' }, { ProductName: 'Upgrade Amex' }] as LoyaltyBenefitData[];
    getLoyaltyPoints.mockReturnValue(of({ LoyaltyBenefits: benefits }));
    const read = () => {
      standaloneSvc.initSession();
      return standaloneSvc.loyaltyBenefitData()?.productName;
    };
    await lastValueFrom(auth.login(auth.anonymousCredential));
    expect(read()).toBeUndefined();
    await lastValueFrom(auth.login(simulator.accounts.find(({ agent }) => agent)));
    expect(read()).toBe('Lounge');
    getLoyaltyPoints.mockReturnValue(of(new ErrorApi({})));
    expect(read()).toBeUndefined();
  });
});
