namespace Vantor.League;

sealed class LeagueContestRules : WeeklyContestRules
{
    public override bool AcceptsItem(RuntimeItemData item) => GameData.League.ItemIsValidForLeague(item);

    public override int GetItemScore(RuntimeItemData item) => GameData.League.CalculateItemNetworth(item);

    public override bool HasPlayerEnteredItem(string itemConfigId) =>
        GameData.League.playerLeagueScore?.items.Exists(slot => slot.item?.itemConfigId == itemConfigId) == true;
}
