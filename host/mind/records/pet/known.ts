/** As a list has it, unless more was said: "胰腺炎犯过两次", "慢性肾病二期". */
export const knownIn = (said: string, names: readonly string[]) =>
  names.find(name => said.includes(name) && said.length < name.length + 3 && !/[期级]$/.test(said)) ?? said
