// Runs the tests. Some of them start this program again with arguments; it then only writes data until it is killed.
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
