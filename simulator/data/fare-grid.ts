/*
 * Turns the fare catalogue into the XML tree of a fare grid in one language. The entry point,
 * fareGrid, writes for each fare kind a fare with its bases and a class of service with its texts
 * and policies, then adds the travel classes and the last day on sale. The nodes are built as
 * typed objects first, so the compiler checks their fields against the message types before
 * children makes elements of them.
 */
import type { DateTime } from 'luxon';
import type { Language } from '../../src/config/language';
import type {
  ClassOfServiceNode,
  FareBasisNode,
  FarePolicyNode,
  ProductClassNode,
} from '../../src/models/api/content-records-messages';
import type { XmlElement } from '../frame/xml';
import { children, element } from '../frame/xml';
import type { FareBasis, FareKind, FarePolicy, Product } from './fare-catalogue';
import { FARE_BASES, FARE_KINDS, PRODUCTS } from './fare-catalogue';

/**
 * Luxon stops at the end of a shorter month, so five months from 30 September is the last day of
 * February.
 */
const MONTHS_ON_SALE = 5;

const POLICY_TEXTS = {
  it: { ChangeFee: 'Cambio giorno o treno', ChangeNameFee: 'Cambio nome', RefundFee: 'Rimborso' },
  en: { ChangeFee: 'Change of day or train', ChangeNameFee: 'Change of name', RefundFee: 'Refund' },
};
const FEE_TEXTS = {
  it: { none: 'non previsto', free: 'gratuito', fee: (fee: string) => `trattenuta del ${fee}` },
  en: { none: 'not available', free: 'free of charge', fee: (fee: string) => `${fee} fee` },
};

/**
 * Sorts a fee into three cases: none (icon N), free (Y) or charged (W). In English '20%' becomes
 * '20% fee'.
 */
function toPolicyNode(name: keyof FarePolicy, fee: string, language: Language): FarePolicyNode {
  const label = POLICY_TEXTS[language][name];
  const texts = FEE_TEXTS[language];
  if (fee === 'NC' || fee === 'NR') return { label, icon: 'N', value: texts.none };
  return fee === '0%' ? { label, icon: 'Y', value: texts.free } : { label, icon: 'W', value: texts.fee(fee) };
}

function toFareBasisNode({ code, product, kind }: FareBasis): FareBasisNode {
  // For SJNR this gives 'Y' for congiunti and reseating, and 'N' for the other five.
  const flag = (name: FareKind['flags'][number]) => (kind.flags.includes(name) ? 'Y' : 'N');
  return {
    code,
    productClassCode: product,
    congiunti: flag('congiunti'),
    reseating: flag('reseating'),
    ar: flag('ar'),
    fam: flag('fam'),
    flx: flag('flx'),
    hidebestfare: flag('hidebestfare'),
    promoCRM: flag('promoCRM'),
  };
}

function classOfService({ id, name, summary, description, policy }: FareKind, language: Language): XmlElement {
  const texts: Omit<ClassOfServiceNode, 'farePolicies'> = {
    id,
    displayName: name[language],
    shortDescription: summary[language],
    subtitle: summary[language],
    subdescription: description[language],
  };
  // The policies follow the key order of the policy object: change, change of name, refund.
  const policies = (Object.keys(policy) as (keyof FarePolicy)[]).map((fee) =>
    element('farePolicy', {}, children(toPolicyNode(fee, policy[fee], language))),
  );
  return element('classOfService', {}, [...children(texts), element('farePolicies', {}, policies)]);
}

function productClass(code: Product, language: Language): XmlElement {
  const { name, summary, description } = PRODUCTS[code];
  const texts: ProductClassNode = {
    code,
    displayName: name,
    shortDescription: summary[language],
    description: description[language],
  };
  return element('productClass', {}, children(texts));
}

/** Every fare on sale with its texts, and the last day on sale. */
export function fareGrid(today: DateTime, language: Language): XmlElement {
  const kinds = Object.values(FARE_KINDS);
  const fares = kinds.map((kind) => {
    const bases = FARE_BASES.filter((basis) => basis.kind === kind);
    const nodes = bases.map((basis) => element('fareBasis', {}, children(toFareBasisNode(basis))));
    // The same id heads the class of service built below, which is what links a fare to its texts.
    return element('fare', {}, [element('id', {}, kind.id), ...nodes]);
  });
  const classes = kinds.map((kind) => classOfService(kind, language));
  const products = (Object.keys(PRODUCTS) as Product[]).map((code) => productClass(code, language));
  // Both platforms get this one date, with day and month padded to two digits.
  const lastDay = today.plus({ months: MONTHS_ON_SALE }).toFormat('dd/MM/yyyy');

  return element('fareGrids', {}, [
    element('grid', {}, [
      element('fareCells', {}, fares),
      element('classOfServices', {}, [element('group', {}, [element('classesOfService', {}, classes)])]),
      element('productClasses', {}, products),
    ]),
    element('DatesbyChannel', {}, children({ maxdateiOS: lastDay, maxdateAndroid: lastDay })),
  ]);
}
