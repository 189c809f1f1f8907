namespace Vantor.NetworthViews;

/// <summary>Names of the net worth pages.</summary>
public static class NetworthPageNames
{
    public const string
        MainPage = "IN_NETWORTH",
        Milestones = "IN_NETWORTH_MILESTONES_MENU",
        Ranking = "IN_NETWORTH_RANKING_MENU",
        Report = "IN_NETWORTH_REPORT_MENU",
        OtherPlayersReport = "IN_NETWORTH_OTHER_REPORT",
        LevelUp = "IN_NETWORTH_LEVEL_UP";
}
