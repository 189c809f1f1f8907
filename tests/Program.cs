// Runs the tests. Some tests start this program again with two arguments, which say what to write and where. It then writes until the test kills it.
switch (args)
{
    case ["store", var folder]:
        StoreCrashTests.WriteForEver(folder);
        break;
    case ["save", var folder]:
        LocalSaveTests.WriteForEver(folder);
        break;
    case ["diary", var folder]:
        Tests.Game.Analytics.AnalyticsDiaryTests.WriteForEver(folder);
        break;
    default:
        ResetLanguageAttribute.SetEnglish();
        return await Xunit.Runner.InProc.SystemConsole.ConsoleRunner.Run(args);
}
return 0;
