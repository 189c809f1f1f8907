using Vantor.App;

namespace Vantor;

/// <summary>Remembers which unlocked vaults the player has seen, and lists the vaults that a new level unlocks.</summary>
sealed class VaultNews : IOpenedByLevel, IFirstTimes
{
    static IEnumerable<GreatFind> Next => Containers.Get<SettingsMapGameplayPinsScriptable>().Data.Big5OnMap.Select(GreatFind.NextOf);

    public static bool HasNew => Next.Any(static find => find.CanBeWon && !PlayerPrefs.GetBool(KeyOf(find), false));

    public static void MarkAllSeen()
    {
        foreach (var find in Next)
            if (find.CanBeWon)
                PlayerPrefs.SetBool(KeyOf(find), true);
    }

    static string KeyOf(GreatFind find) => string.Format(CultureInfo.InvariantCulture, PlayerAuctionsBigTasksData.AUCTION_UNLOCKED_KEY, find.Pin.trackingId, find.Order);

    /// <summary>Returns the items whose auctions the new levels unlock: those whose tasks are done, and the first item of each collection.</summary>
    public IEnumerable<LevelUpItem> OpenedBy(LevelUpData levelUp) =>
        from find in Next
        where !find.IsWon && (find.IsOpen || find.Order == 1) && find.Level > levelUp.oldLevel && find.Level <= levelUp.newLevel
        select new LevelUpItem(find.Name, new(find.IsOpen ? "find_vault-ajar_icon" : "find_vault_icon"), 0);

    public void MarkSeen() => MarkAllSeen();
}
