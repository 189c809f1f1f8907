namespace Vantor.Server;

/// <summary>Gives a player who comes for the first time what everybody begins with.</summary>
/// <param name="ago">How long before his first request each of them began.</param>
public sealed class NewPlayers(Settings settings, SampleProgress progress = SampleProgress.New, TimeSpan ago = default)
{
    /// <summary>Since when there is a player; what only the server knows of one.</summary>
    [PlayerRecord("Account")]
    public sealed class Account
    {
        public DateTime created;

        /// <summary>The game with which the player came last.</summary>
        public string clientVersion = "";
    }

    /// <returns>Whether this is the player's first time.</returns>
    public bool Begin(Player player, DateTime now, string clientVersion = "")
    {
        var account = player.Get<Account>();
        account.clientVersion = clientVersion.Length > 0 ? clientVersion : account.clientVersion;
        if (account.created != default)
            return false;
        now -= ago;
        account.created = now;

        var start = settings.ReadStart();
        if (progress != SampleProgress.New)
            PreparedPlayers.Grow(start, progress, settings, now);
        foreach (var item in start.playerInventory.itemsData)
            Items.Complete(item, settings, now);
        foreach (var building in start.playerCity.buildingsData)
            (building.playerBuildingId, building.createDateTime, building.collectDataStartTime) = (NewId(), now, now);
        foreach (var monument in start.playerCity.statuesData)
            (monument.playerBuildingId, monument.createdDateTime) = (NewId(), now);
        player.ReplaceAll(start);
        if (progress != SampleProgress.New)
            PreparedPlayers.Prepare(player, progress, settings, now);
        player.CountNetWorth(settings);
        return true;
    }

    /// <summary>An id that nobody has and nobody guesses.</summary>
    public static string NewId() => Guid.NewGuid().ToString("N");
}
