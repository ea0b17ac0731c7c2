// Database classes and their permissions. Only the server creates and deletes players' data, and nobody can list it.
const nobody = {};
const signedIn = { requiresAuthentication: true };

export const points = ['NAUGHTY', 'HOT', 'ROMANTIC', 'WEALTHY'];

export const schema = {
  strict: true,
  lockSchemas: true,
  definitions: [
    {
      className: '_User',
      classLevelPermissions: { find: nobody, count: nobody, get: signedIn, create: { '*': true }, update: signedIn, delete: signedIn, addField: nobody },
    },
    {
      // The object ID is the hash of the credential's name, and `hash` is the salted hash of its secret.
      className: 'Credential',
      fields: { account: { type: 'String' }, salt: { type: 'String' }, hash: { type: 'String' } },
      indexes: { account: { account: 1 } },
      classLevelPermissions: { find: nobody, count: nobody, get: nobody, create: nobody, update: nobody, delete: nobody, addField: nobody },
    },
    {
      // One object per player, with the same ID as the player's account. Only that account can access it.
      className: 'Player',
      fields: {
        data: { type: 'Object' },      // values as JSON text, by path
        order: { type: 'Object' },     // numbers by path; a lower number means that the value was created earlier
        revision: { type: 'Number' },  // incremented with each change
        seen: { type: 'Number' },      // the revision on which the last change is based
        taken: { type: 'Object' },     // for each device, the name of its last applied request
        payments: { type: 'Object' },  // for each payment, the device that has delivered it
        leases: { type: 'Object' },    // for each payment, the device that may deliver it, and until when
        ...Object.fromEntries(points.map(name => [name, { type: 'Number' }])),
      },
      indexes: Object.fromEntries(points.map(name => [`top_${name}`, { [name]: 1 }])),
      classLevelPermissions: { find: nobody, count: nobody, get: signedIn, create: nobody, update: signedIn, delete: nobody, addField: nobody },
    },
  ],
};
