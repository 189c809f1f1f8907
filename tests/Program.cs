// The tests start this program to kill it: it only writes, until it dies.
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
        Console.Error.WriteLine("These are tests: ./check runs them.");
        return 2;
}
return 0;
