namespace Vantor.League;

sealed class LeagueContestRules : WeeklyContestRules
{
    static RuntimeLeagueData League => DataContainers.Get<RuntimeLeagueScriptable>().Data;

    public override bool AcceptsItem(RuntimeItemData item) => League.ItemIsValidForLeague(item);

    public override int GetItemScore(RuntimeItemData item) => League.CalculateItemNetworth(item);

    public override bool HasPlayerEnteredItem(string itemConfigId) =>
        League.playerLeagueScore?.items.Exists(slot => slot.item?.itemConfigId == itemConfigId) == true;
}
