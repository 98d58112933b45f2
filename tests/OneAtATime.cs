using Xunit.Sdk;
using Xunit.v3;

// A process has only one stage, so these tests can't run in parallel.
[assembly: Parallelization(Mode = ParallelMode.None)]
