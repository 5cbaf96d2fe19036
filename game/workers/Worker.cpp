#include "workers/Worker.h"

class WorkerFigure {};

Worker::Worker() = default;
Worker::~Worker() = default;
