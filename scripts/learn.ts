import { learnAll } from '../host/mind/parts'

// Learns how owners speak, where that is new, and keeps it for the host and its tests.
learnAll()
