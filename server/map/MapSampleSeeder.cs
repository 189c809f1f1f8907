namespace Vantor.Server;

/// <summary>Unlocks the map pins along the road for sample players, as far as their level allows.</summary>
// runs after the tasks of sample players were chosen, so that unlocking map pins doesn't affect which tasks are chosen
[RunsAfter(typeof(GoalSampleSeeder))]
public sealed class MapSampleSeeder : ISampleSeeder
{
    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        var auctions = settings.Get<DatabaseAuctionsScriptable>();
        var reachedPins = settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData.FindAll(pin =>
            pin.IsMainTrail() && auctions.GetAuctionById(pin.auctionsData[0].auctionId)!.GetLevel() <= player.Status.level);
        foreach (var pin in reachedPins)
        {
            var state = player.GetOrAddPinState(pin.id);
            state.isBought = true;

            // the player has completed the goals of all pins except the last one
            state.hasCompletedGoals = pin != reachedPins[^1];
            if (state.hasCompletedGoals)
                state.progress = pin.levelGoal?.GetIntValue() ?? 0;
        }
    }
}
