export { default as FriendDetail } from './FriendDetail.vue'
export { default as FriendList } from './FriendList.vue'
export { default as FriendRequest } from './FriendRequest.vue'
export { default as SearchFriend } from './SearchFriend.vue'
