/*
 * Derives what the simulator stores about a ready-made customer beyond the agent message: the
 * personal record, contacts, invoice profiles and point movements. createFile joins them, taking
 * some from tables keyed by first name and calculating the rest from the customer's index and the
 * current day. Nothing is random, so the same agent, index and day give the same data. Two
 * ready-made customers must not share a first name, or they would share the table entries too.
 */
import type { DateTime } from 'luxon';
import type {
  InvoiceProfileMessage,
  LoyaltyTransaction,
  RetrieveCustomerAnswer,
} from '../../src/models/api/customer-messages';
import type { AgentMessage, ContactMessage } from '../../src/models/api/session-messages';
import { AcquisitionChannel, CustomerStatus, Gender } from '../../src/models/customer/customer-profile';
import { LoyaltyTransactionType } from '../../src/models/loyalty/loyalty-transaction-type';
import { PersonType } from '../../src/models/shop/invoice-profile';
import type { CustomerFile } from '../frame/account';
import { inItaly, wireDate } from '../frame/clock';

/** Whose e-mail addresses prove that a customer works for a business with an agreement. */
export const CORPORATE_DOMAIN = 'officine-villa.example.com';

/** Keys of the app's lists: Italy, Rome, "via". */
const ROME = { Nation: 0, Province: 66, City: 'ROMA', StreetType: 19, ZipCode: '00185' };
const MILAN = { Nation: 0, Province: 12, City: 'MILANO', StreetType: 19, ZipCode: '20121' };
/**
 * One object for all records with an address: toRecord puts it in a new array but does not copy
 * it, so a change made in place would show up for the other customers.
 */
const HOME = { ...ROME, StreetName: 'Garibaldi', HouseNumber: '12' };

export const contact = (Name: string, Surname: string, CustomerId: string) => ({
  Name,
  Surname,
  CustomerId,
  Email: `${Name}.${Surname}@example.com`.toLowerCase(),
  Phone: '+39 320 0000000',
});

/**
 * Three degrees of completeness: with a customer number, with an empty one, and with a name alone.
 * Marco's number must equal the one he gets from his place in CUSTOMERS.
 */
const ADDRESS_BOOKS: Readonly<Record<string, readonly ContactMessage[]>> = {
  Giulia: [
    contact('Marco', 'Ferri', '2300000102'),
    { ...contact('Nora', 'Bianchi', ''), Phone: '333 123 4567' },
    { Name: 'Leo', Surname: 'Bianchi' },
  ],
};

const person = (Name: string, SurnameLegalName: string, FiscalCode: string): InvoiceProfileMessage => ({
  Name,
  SurnameLegalName,
  PartitaIva: null,
  FiscalCode,
  Email: `${Name}.${SurnameLegalName}@example.com`.toLowerCase(),
  PersonType: PersonType.Natural,
  RecipientCode: null,
  Address: { ...MILAN, StreetName: 'Manzoni', HouseNumber: '4' },
  DefaultProfile: false,
});

/**
 * The counterpart of person: a firm has a PartitaIva and no FiscalCode, a person the reverse. The
 * e-mail address is passed in, so that it can match that of a person.
 */
const firm = (SurnameLegalName: string, PartitaIva: string, Email: string): InvoiceProfileMessage => ({
  Name: '',
  SurnameLegalName,
  PartitaIva,
  FiscalCode: null,
  Email,
  PersonType: PersonType.Legal,
  RecipientCode: 'ABC1234',
  Address: { ...MILAN, StreetName: 'Tortona', HouseNumber: '31' },
  DefaultProfile: false,
  FlagGruppoIva: false,
  FlagOnlus: false,
});

/** Chiara's two have the same e-mail address; Davide has automatic invoices. */
const INVOICE_PROFILES: Readonly<Record<string, readonly InvoiceProfileMessage[]>> = {
  Chiara: [
    person('Chiara', 'Villa', 'VLLCHR85M41F205X'),
    firm('Officine Villa S.r.l.', '01234560017', 'chiara.villa@example.com'),
  ],
  Davide: [{ ...person('Davide', 'Sala', 'SLADVD80A01F205X'), DefaultProfile: true }],
};

/** On the first two days Italy's clocks went forward at midnight. */
const BIRTHDAYS = ['1975-06-01', '1970-05-31', '1988-11-23', '1992-02-29'];
/**
 * A first name that is missing here is recorded as female.
 */
const MEN = ['Marco', 'Luca', 'Paolo', 'Davide', 'Vittorio', 'Fabio'];

const birthday = (index: number) => {
  // The list is reused in turn: index 5 gives 5 % 4 = 1, the second date.
  const [year, month, day] = BIRTHDAYS[index % BIRTHDAYS.length].split('-').map(Number);
  // Noon exists on all of these days, midnight does not. Setting noon first settles the date, and
  // startOf then finds the day's first moment. Year, month and day are set in one call, so that 29
  // February is judged by 1992.
  return wireDate(inItaly(0).set({ year, month, day, hour: 12 }).startOf('day').toMillis());
};

const toRecord = (agent: AgentMessage, index: number, isLight: boolean): RetrieveCustomerAnswer => ({
  Name: agent.Name,
  SurnameLegalName: agent.Surname,
  CustomerId: agent.CustomerId,
  MobilePhone: agent.PhoneNumber.replaceAll(' ', ''),
  Email: agent.Email,
  EmailAziendale: agent.LoyaltyLevel.endsWith('_Corporate') ? `${agent.Name.toLowerCase()}@${CORPORATE_DOMAIN}` : '',
  CanCorporateAssociate: !isLight && !agent.LoyaltyLevel.endsWith('_Vip'),
  ConsensusForProcessingOfPersonalData: true,
  ConsensusToMarketingInformation: index % 2 === 0,
  ConsensusToThirdPartyPrivacy: false,
  ConsensusToProfiling: index % 2 === 0,
  DOB: birthday(index),
  Gender: MEN.includes(agent.Name) ? Gender.Male : Gender.Female,
  AcquisitionChannel: isLight ? AcquisitionChannel.PORTALEB2CLIGHT : AcquisitionChannel.PORTALEB2C,
  Status: isLight ? CustomerStatus.Acquisito : CustomerStatus.Fidelizzato,
  AmexCardHolder: agent.LoyaltyInfo?.AmexCardHolder ?? false,
  Address: isLight ? [] : [HOME],
});

const ROUTES = ['Roma Termini - Milano Centrale', 'Napoli Centrale - Roma Termini', 'Firenze SMN - Venezia SL'];
const DAYS_BETWEEN = 6;

/** Every fifth spends points. They fall just after and just before midnight, the first of them today. */
function toMovement(index: number, today: DateTime): LoyaltyTransaction {
  const day = today.startOf('day').minus({ days: index * DAYS_BETWEEN });
  // Even positions fall at 00:05. Odd ones start from 23:59:59.999, and 20 minutes less, cut to
  // the minute, is 23:39.
  const moment = index % 2 === 0 ? day.plus({ minutes: 5 }) : day.endOf('day').minus({ minutes: 20 });
  const TransactionDate = wireDate(moment.startOf('minute').toMillis());
  if (index % 5 === 4)
    return {
      TransactionDate,
      TransactionType: LoyaltyTransactionType.Debit,
      Points: 1500,
      QualifyingPoints: 0,
      RewardProduct: 'Biglietto premio',
      Note: 'Richiesto dall’app',
    };
  // Lies between 40 and 129. Position 3 earns 40 + 111 % 90 = 61, shown as 610 points because 3 %
  // 7 is 3, while QualifyingPoints stays at 61.
  const earned = 40 + ((index * 37) % 90);
  return {
    TransactionDate,
    TransactionType: LoyaltyTransactionType.Credit,
    Points: index % 7 === 3 ? earned * 10 : earned,
    QualifyingPoints: index % 3 === 2 ? 0 : earned,
    RewardProduct: ROUTES[index % ROUTES.length],
    PNR: `PT${String(1000 + index)}`,
  };
}

const MOVEMENTS: Readonly<Record<string, number>> = { Luca: 120, Paolo: 1 };

/** All that is kept of a ready-made customer. Who is light has given the least data only. */
export function createFile(agent: AgentMessage, index: number, today: DateTime): CustomerFile {
  const isLight = agent.LoyaltyLevel === '-';
  // Without points there are no movements; with points but no entry in MOVEMENTS there are 8.
  const count = agent.LoyaltyPoints > 0 ? (MOVEMENTS[agent.Name] ?? 8) : 0;
  return {
    record: toRecord(agent, index, isLight),
    contacts: ADDRESS_BOOKS[agent.Name] ?? [],
    invoiceProfiles: INVOICE_PROFILES[agent.Name] ?? [],
    movements: Array.from({ length: count }, (_, position) => toMovement(position, today)),
  };
}
