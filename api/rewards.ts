/** What an account gets for the friends that it brought, in biscuits. */
export const inviteRewards = [
  { friends: 1, coins: 300 },
  { friends: 5, coins: 600 },
  { friends: 30, coins: 5000 },
]
