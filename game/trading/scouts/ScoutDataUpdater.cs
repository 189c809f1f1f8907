namespace Vantor.Scout;

/// <summary>Updates the scout's data from every response, so that it is right again after a response was lost.</summary>
sealed class ScoutDataUpdater : PlayerDataUpdater<RuntimeScoutData>
{
    protected override void Update(RuntimeScoutData record) => DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerScout = record;
}
