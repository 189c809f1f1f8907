namespace Vantor.Server;

/// <summary>Gives sample players a half completed season pass with uncollected rewards. Sample players near the end of the game also get the premium pass and
/// two relics.</summary>
public sealed class SeasonPassSampleSeeder : ISampleSeeder
{
    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        var season = settings.Get<SettingsSeasonPassScriptable>().Data.GetCurrentSeason(now);
        if (season is null)
            return;

        var isFull = progress == SamplePlayerProgress.Full;
        var reachedLevel = isFull ? 17 : 9;
        var uncollectedLevelCount = isFull ? 3 : 2;
        int[] collectedLevels = [.. Enumerable.Range(1, reachedLevel - uncollectedLevelCount)];

        var pass = player.GetCurrentSeasonPass(settings, now);
        // some points more than needed, so that the progress to the next level is visible
        pass.points = season.GetMilestoneByLevel(reachedLevel)!.points + 150;
        pass.rewardsCollected = [.. collectedLevels];
        if (!isFull)
            return;

        pass.premium = true;
        pass.premiumCollected = [.. collectedLevels];
        AddTwoRelics(player, season, settings, now);

        // the points of the second relic can still be collected
        pass.relicsCollected = [season.relicItems[0].itemConfigId];
    }

    static void AddTwoRelics(Player player, SeasonPassData season, Settings settings, DateTime now)
    {
        foreach (var relic in season.relicItems.Take(2))
        {
            var item = ItemFactory.InitializeNewItem(new() { itemConfigId = relic.itemConfigId }, settings, now);
            player.AddNewItem(item, now);
        }
    }
}
