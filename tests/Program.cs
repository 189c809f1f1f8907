// Runs the tests. Some tests start this program again with two arguments, which say what to write and where. It then writes until the test kills it.
switch (args)
{
    case ["store", var folder]:
        DatabaseCrashTests.WriteUntilKilled(folder);
        break;
    case ["save", var folder]:
        LocalSaveTests.WriteUntilKilled(folder);
        break;
    case ["analytics", var folder]:
        Tests.Game.Analytics.AnalyticsFileTests.WriteUntilKilled(folder);
        break;
    default:
        // the tests' servers run on this computer, so a proxy that is set in the environment must not get their requests
        HttpClient.DefaultProxy = new System.Net.WebProxy();
        ResetLanguageAttribute.SetEnglish();
        // "dotnet test" and development environments start this program with "--server", and communicate with it
        return args.Contains("--server")
            ? await Xunit.MicrosoftTestingPlatform.TestPlatformTestFramework.RunAsync(args, Tests.SelfRegisteredExtensions.AddSelfRegisteredExtensions)
            : await Xunit.Runner.InProc.SystemConsole.ConsoleRunner.Run(args);
}
return 0;
