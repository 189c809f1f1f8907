using System.Reflection;
using Xunit.Sdk;
using Xunit.v3;

// One world runs at a time in a process.
[assembly: Parallelization(Mode = ParallelMode.None)]

// What a test writes is told only if it fails.
[assembly: CaptureConsole]

[assembly: SpeaksEnglishAgain]

/// <summary>A test that spoke another language leaves nothing behind for the next, whichever that is.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
sealed class SpeaksEnglishAgainAttribute : BeforeAfterTestAttribute
{
    public override void After(MethodInfo methodUnderTest, IXunitTest test) => SpeakEnglish();

    public static void SpeakEnglish() => CultureInfo.DefaultThreadCurrentCulture = CultureInfo.GetCultureInfo("en");
}
