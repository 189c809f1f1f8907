using Xunit.Sdk;
using Xunit.v3;

// One world runs at a time in a process.
[assembly: Parallelization(Mode = ParallelMode.None)]

// What a test writes is told only if it fails.
[assembly: CaptureConsole]
