namespace Vantor.Server;

/// <summary>The made-up players who fit each division, by level and weekly auctions, and whether the league is closed for maintenance.</summary>
public sealed class LeagueBotSettings
{
    public bool maintenance;
    public DivisionBots[] rivals = [];

    public sealed class DivisionBots
    {
        public int division;
        public int fromLevel, toLevel;
        public int fewestAuctions, mostAuctions;

        public bool Fits(int level, int auctions) => level >= fromLevel && level <= toLevel && auctions >= fewestAuctions && auctions <= mostAuctions;
    }

    public static LeagueBotSettings Read(Settings settings) => settings.ReadServerData<LeagueBotSettings>("league");
}
