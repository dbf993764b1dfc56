/** What the assistant allows. */
export const LIMITS = {
  MAX_DAILY_QUESTIONS: 100,
  /** A longer list of messages is cut back to its newest. */
  MAX_MESSAGE_LIST_LENGTH: 50,
  KEEP_MESSAGE_LIST_LENGTH: 40,
  MAX_MESSAGE_INPUT_LENGTH: 500,
  MAX_FEEDBACK_LENGTH: 200,
  /** Of a picture that goes with a question, in bytes. */
  MAX_IMAGE_SIZE: 5 * 1024 * 1024,
}
export const SUPPORTED_IMAGE_FORMATS = ['jpg', 'jpeg', 'png', 'gif']
