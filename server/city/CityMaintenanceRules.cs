namespace Vantor.Server;

/// <summary>Creates trash on city roads, and settles the price and the reward of repairs.</summary>
static class CityMaintenanceRules
{
    /// <summary>Returns new trash for random points of the road where no trash lies yet. If there are too few such points, returns less trash.</summary>
    public static ActiveRoadMaintenance[] CreateRoadTrash(SettingsMaintenanceData rules, int count, ActiveRoadMaintenance[] currentTrash, Random random)
    {
        // the points are numbered from 1, and the id of trash is the number of its point
        var allPoints = Enumerable.Range(1, rules.roadTrash.spawnPoints).Select(static number => number.ToString(CultureInfo.InvariantCulture));
        var freePoints = allPoints.Except(currentTrash.Select(static trash => trash.id)).ToArray();
        random.Shuffle(freePoints);

        var newTrash = new List<ActiveRoadMaintenance>();
        foreach (var point in freePoints.Take(count))
            newTrash.Add(new()
            {
                id = point,
                trashType = random.Pick(rules.roadTrash.types),
                costReward = random.Pick(rules.roadTrash.costReward),
            });
        return [.. newTrash];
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
