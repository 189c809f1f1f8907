namespace Vantor.Server;

/// <summary>Creates trash on city roads, and charges and rewards the player for removing it or for other repairs.</summary>
static class RoadTrash
{
    /// <summary>Returns new trash for random points of the road that have none yet.</summary>
    public static ActiveRoadMaintenance[] CreateTrash(SettingsMaintenanceData rules, int count, ActiveRoadMaintenance[] active, Random chance)
    {
        var points = Enumerable.Range(1, rules.roadTrash.spawnPoints).Select(static point => point.ToString(CultureInfo.InvariantCulture))
            .Except(active.Select(static trash => trash.id)).ToArray();
        chance.Shuffle(points);
        return [.. points.Take(count).Select(point =>
            new ActiveRoadMaintenance { id = point, trashType = chance.Pick(rules.roadTrash.types), costReward = chance.Pick(rules.roadTrash.costReward) })];
    }

    public static void SettleRepair(Player player, ActiveMaintenance job, Settings settings, DateTime now)
    {
        var rules = settings.Get<SettingsCityMaintenanceScriptable>().Data;
        player.Pay(rules.GetCostById(job.costReward) ?? []);
        player.Give(rules.GetRewardsById(job.costReward), settings, now);
        player.Report(new DamageRepairedEvent(job.costReward));
    }
}
