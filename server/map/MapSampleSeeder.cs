namespace Vantor.Server;

/// <summary>Unlocks the map pins along the road for sample players, as far as their level allows.</summary>
// runs after the tasks of sample players were chosen, so that unlocking map pins doesn't affect which tasks are chosen
[RunsAfter(typeof(GoalSampleSeeder))]
public sealed class MapSampleSeeder : ISampleSeeder
{
    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        var auctions = settings.Get<DatabaseAuctionsScriptable>();
        var stops = settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData.FindAll(static pin => pin.progressionPinNumber > 0);
        var reached = stops.FindAll(pin => auctions.GetAuctionById(pin.auctionsData[0].auctionId)!.GetLevel() <= player.Status.level);
        foreach (var pin in reached)
        {
            var state = player.GetOrAddPinState(pin.id);
            state.isBought = true;
            state.hasCompletedGoals = pin != reached[^1];
            state.progress = state.hasCompletedGoals ? pin.levelGoal?.GetIntValue() ?? 0 : 0;
        }
    }
}
