namespace Vantor.Scout;

/// <summary>Stores the scout's data from each response of the server, so that the data is correct again after a lost response.</summary>
sealed class ScoutDataUpdater : PlayerDataUpdater<RuntimeScoutData>
{
    protected override void Update(RuntimeScoutData record) => GameData.Player.playerScout = record;
}
