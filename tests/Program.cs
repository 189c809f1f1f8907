// Runs the tests; some of them start this program to kill it: then it only writes, until it dies.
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
        SpeaksEnglishAgainAttribute.SpeakEnglish();
        return await Xunit.Runner.InProc.SystemConsole.ConsoleRunner.Run(args);
}
return 0;
