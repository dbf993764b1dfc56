import { tellFailure } from '../../core/useAction'
import { cancelFollow, fetchUserUniqueId, followUser } from '../communityApi'
import { createFlips } from '../flips'

/** Whom the user follows, by public id. */
export const follows = createFlips()

export async function turnFollow(followUniqueId: string, on: boolean) {
  try {
    await follows.turn(followUniqueId, on, async () => {
      const uniqueId = await fetchUserUniqueId()
      await (on ? followUser : cancelFollow)({ uniqueId, followUniqueId })
    })
  } catch (error) {
    tellFailure(error, '操作失败')
  }
}
