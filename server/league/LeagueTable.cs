namespace Vantor.Server;

/// <summary>Who plays in which division, and whether the league is closed for repairs.</summary>
public sealed class LeagueTable
{
    public bool maintenance;
    public Row[] rivals = [];

    public sealed class Row
    {
        public int division;
        public int fromLevel, toLevel;
        public int fewestAuctions, mostAuctions;

        public bool Fits(int level, int auctions) => level >= fromLevel && level <= toLevel && auctions >= fewestAuctions && auctions <= mostAuctions;
    }

    public static LeagueTable Read(Settings settings) => settings.ReadOwn<LeagueTable>("league");
}
