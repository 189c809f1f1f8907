namespace Vantor.Server;

/// <summary>Settings that say which made-up players compete in each division, by level and number of weekly auctions. They also say whether the league is
/// closed for maintenance.</summary>
public sealed class LeagueBotSettings
{
    public bool maintenance;
    public DivisionBotEligibility[] rivals = [];

    public static LeagueBotSettings ReadSettings(Settings settings) => settings.ReadServerData<LeagueBotSettings>("league");

    public sealed class DivisionBotEligibility
    {
        public int division;
        public int fromLevel, toLevel;
        public int fewestAuctions, mostAuctions;

        public bool IncludesBot(int level, int weeklyAuctions) =>
            level >= fromLevel && level <= toLevel && weeklyAuctions >= fewestAuctions && weeklyAuctions <= mostAuctions;
    }
}
