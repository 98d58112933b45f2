using Xunit.Sdk;
using Xunit.v3;

// There is one stage in a process, so these tests run one after another.
[assembly: Parallelization(Mode = ParallelMode.None)]
