namespace Vantor.Server;

/// <summary>Gives sample players a half completed season pass with uncollected rewards. Those with full progress also get the premium pass and two
/// relics.</summary>
public sealed class SeasonPassSampleSeeder : ISampleSeeder
{
    public void Seed(Player player, SampleProgress progress, Settings settings, DateTime now)
    {
        if (settings.Get<SettingsSeasonPassScriptable>().Data.GetCurrentSeason(now) is not { } season)
            return;
        var (level, left) = progress == SampleProgress.Full ? (17, 3) : (9, 2);
        var pass = player.GetSeasonPass(settings, now);
        pass.points = season.GetMilestoneByLevel(level)!.points + 150;
        pass.rewardsCollected = [.. Enumerable.Range(1, level - left)];
        if (progress != SampleProgress.Full)
            return;
        pass.premium = true;
        pass.premiumCollected = [.. Enumerable.Range(1, level - left)];
        // one relic is found and collected, one is found but not collected, and the others are missing
        foreach (var relic in season.relicItems.Take(2))
            player.AddNewItem(ItemFactory.Initialize(new() { itemConfigId = relic.itemConfigId }, settings, now), now);
        pass.relicsCollected = [season.relicItems[0].itemConfigId];
    }
}
