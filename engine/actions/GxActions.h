#pragma once

// Every kind of action, for code that animates. `GxCallLambda` is in "ext/GxCallLambda.h".

#include "actions/GxActionManager.h"
#include "actions/GxAnimate.h"
#include "actions/GxComposedActions.h"
#include "actions/GxEase.h"
#include "actions/GxInstantActions.h"
#include "actions/GxLookActions.h"
#include "actions/GxMoveActions.h"
#include "actions/GxShapeActions.h"
