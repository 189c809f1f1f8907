namespace Vantor.Server;

/// <summary>Gives sample players a half completed season pass with uncollected rewards. Sample players near the end of the game also get the premium pass and
/// two relics.</summary>
public sealed class SeasonPassSampleSeeder : ISampleSeeder
{
    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        if (settings.Get<SettingsSeasonPassScriptable>().Data.GetCurrentSeason(now) is not { } season)
            return;

        var (level, uncollectedLevels) = progress == SamplePlayerProgress.Full ? (17, 3) : (9, 2);
        var pass = player.GetCurrentSeasonPass(settings, now);
        pass.points = season.GetMilestoneByLevel(level)!.points + 150;
        pass.rewardsCollected = [.. Enumerable.Range(1, level - uncollectedLevels)];
        if (progress != SamplePlayerProgress.Full)
            return;

        pass.premium = true;
        pass.premiumCollected = [.. Enumerable.Range(1, level - uncollectedLevels)];

        // adds two relics, and collects the points of only one of them
        foreach (var relic in season.relicItems.Take(2))
            player.AddNewItem(ItemFactory.InitializeNewItem(new() { itemConfigId = relic.itemConfigId }, settings, now), now);
        pass.relicsCollected = [season.relicItems[0].itemConfigId];
    }
}
