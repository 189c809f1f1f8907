namespace Vantor.Server;

/// <summary>Creates trash on city roads, and settles the price and the reward of repairs.</summary>
static class CityMaintenanceRules
{
    /// <summary>Returns new trash for random points of the road where no trash lies yet.</summary>
    public static ActiveRoadMaintenance[] CreateRoadTrash(SettingsMaintenanceData rules, int count, ActiveRoadMaintenance[] currentTrash, Random random)
    {
        var points = Enumerable.Range(1, rules.roadTrash.spawnPoints).Select(static point => point.ToString(CultureInfo.InvariantCulture))
            .Except(currentTrash.Select(static trash => trash.id)).ToArray();
        random.Shuffle(points);
        return [.. points.Take(count).Select(point =>
            new ActiveRoadMaintenance { id = point, trashType = random.Pick(rules.roadTrash.types), costReward = random.Pick(rules.roadTrash.costReward) })];
    }

    /// <summary>Takes the price of a repair from the player, and gives its reward.</summary>
    public static void PayAndRewardRepair(Player player, ActiveMaintenance repair, Settings settings, DateTime now)
    {
        var rules = settings.Get<SettingsCityMaintenanceScriptable>().Data;
        player.PayCosts(rules.GetCostById(repair.costReward) ?? []);
        player.GiveRewards(rules.GetRewardsById(repair.costReward), settings, now);
        player.ReportEvent(new CityDamageRepairedEvent(repair.costReward));
    }
}
