using System.Reflection;
using Xunit.Sdk;
using Xunit.v3;

// Tests run one at a time, because a process can have only one running world.
[assembly: Parallelization(Mode = ParallelMode.None)]

// Console output is shown only for tests that fail.
[assembly: CaptureConsole]

[assembly: ResetLanguage]

/// <summary>Sets the language back to English after each test, because a test may have changed it.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
sealed class ResetLanguageAttribute : BeforeAfterTestAttribute
{
    public override void After(MethodInfo methodUnderTest, IXunitTest test) => SetEnglish();

    public static void SetEnglish() => CultureInfo.DefaultThreadCurrentCulture = CultureInfo.GetCultureInfo("en");
}
