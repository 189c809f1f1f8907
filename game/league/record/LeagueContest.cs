namespace Vantor.League;

sealed class LeagueContest : WeeklyContest
{
    static RuntimeLeagueData League => Containers.Get<RuntimeLeagueScriptable>().Data;

    public override bool Accepts(RuntimeItemData item) => League.ItemIsValidForLeague(item);

    public override int Score(RuntimeItemData item) => League.CalculateItemNetworth(item);

    public override bool Shows(string itemConfigId) => League.playerLeagueScore?.items.Exists(slot => slot.item?.itemConfigId == itemConfigId) == true;
}
