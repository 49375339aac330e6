#pragma once

// How a request to a server stands; the login screen and every fetch of the launcher go by it.
enum class CONNECT_STATUS {
  CS_NONE = 0,
  CS_CONNECTING = 1,
  CS_CONNECT_FAILURE = 2,
  CS_CONNECT_RETURN_ERROR = 3,
  CS_CONNECT_RETURN_SUCCESS = 4,
  CS_CONNECT_RETURN_FORBIDDEN = 5
};
