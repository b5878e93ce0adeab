import { AppGlobals } from '~/config/app-globals';
import type { UpsertCustomerBody } from '~/models/api/customer-messages';
import type { ApiEnvelope } from '~/models/api/envelope';
import { DateHelper } from '~/models/common/date-helper';
import type { CustomerUpsertRequest } from './customer-upsert-request';
import { CustomerOperationType } from './customer-upsert-request';

/** What the operator is told of a new or changed customer. */
export function createUpsertCustomerApiReq(
  { OperationType, RequestedCustomerType, Customer: form }: CustomerUpsertRequest,
  { Signature, SourceSystem }: ApiEnvelope,
  customerId = null as string | null,
): UpsertCustomerBody {
  const isNew = OperationType === CustomerOperationType.ADD;
  return {
    OperationType,
    Customer: {
      CustomerId: customerId,
      FirstName: form.name,
      LastName: form.surname,
      Gender: form.gender,
      DOB: form.birthDate && DateHelper.DateToJsonItaly(form.birthDate),
      Address: {
        Province: form.province,
        Nation: form.nation,
        City: form.city,
        StreetType: form.streetType,
        StreetName: form.streetName,
        HouseNumber: form.houseNumber,
        ZipCode: form.zipCode,
      },
      Consensus: {
        ConsensusForProcessingOfPersonalData: form.consensus_program,
        ConsensusToMarketingInformation: form.consensus_kdr,
        ConsensusToThirdPartyPrivacy: form.consensus_partner,
        ConsensusToProfiling: form.consensus_profiling,
      },
      LoginCredentials: { UserId: form.email, Password: form.passwordGroup.password, Domain: AppGlobals.DOMAIN },
      ...(form.phone_mobile && { MobilePhone: form.phone_mobile }),
      ...(isNew && { InvitationCode: form.invitation_code }),
    },
    SourceSystem,
    Signature,
    ...(isNew && { RequestedCustomerType }),
  };
}
