/** What a copied mobile number has besides its eleven digits: "+86 138-0013-8000". */
export const notInPhoneNumbers = /^\D*(?:00)?86(?=\D*1(?:\D*\d){10}\D*$)|\D/g
