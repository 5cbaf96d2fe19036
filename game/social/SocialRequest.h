#pragma once

#include "social/FacebookRequest.h"

/// How the game asks whichever social network this edition has.
using SocialRequest = FacebookRequest;
