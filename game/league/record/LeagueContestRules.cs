namespace Vantor.League;

sealed class LeagueContestRules : WeeklyContestRules
{
    static RuntimeLeagueData League => DataContainers.Get<RuntimeLeagueScriptable>().Data;

    public override bool Accepts(RuntimeItemData item) => League.ItemIsValidForLeague(item);

    public override int GetScore(RuntimeItemData item) => League.CalculateItemNetworth(item);

    public override bool IsExhibited(string itemConfigId) => League.playerLeagueScore?.items.Exists(slot => slot.item?.itemConfigId == itemConfigId) == true;
}
