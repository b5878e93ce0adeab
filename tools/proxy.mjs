// While the app is developed, its server hands the operator's addresses on to the simulated one.
const target = process.env.SIMULATOR ?? 'http://localhost:4300';
const operatorPaths = [
  'ORB',
  'AppMon',
  'tickets',
  'site',
  'other-tickets',
  'other-site',
  'corporate',
  'wallet',
  '_simulator',
  'card-issuer',
  'paypal',
  'ticket-pdf',
];

export default Object.fromEntries(operatorPaths.map((path) => [`/${path}/`, { target }]));
