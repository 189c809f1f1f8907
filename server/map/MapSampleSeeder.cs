namespace Vantor.Server;

/// <summary>Unlocks the map pins along the road for sample players, as far as their level allows.</summary>
// runs after the tasks of sample players were chosen, so that unlocking map pins doesn't affect which tasks are chosen
[RunsAfter(typeof(GoalSampleSeeder))]
public sealed class MapSampleSeeder : ISampleSeeder
{
    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        var allPins = settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData;
        var reachedPins = allPins.FindAll(pin => pin.IsMainTrail() && GetRequiredLevel(pin, settings) <= player.Status.level);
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

    /// <summary>Returns the player level that unlocks the pin's first auction.</summary>
    static int GetRequiredLevel(GameplayPinData pin, Settings settings) =>
        settings.Get<DatabaseAuctionsScriptable>().GetAuctionById(pin.auctionsData[0].auctionId)!.GetLevel();
}
